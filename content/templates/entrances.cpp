// Templates of doors, resupply cabinets, trigger areas, lamps and seasonal decorations. Levels place them.

#include "content/templates/drawn_parts.h"
#include "content/templates/passage.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/scenery/enemy_spawn_door.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/scenery/teleport_door.h"

namespace Korvane {
namespace {
constexpr int DrawLevel = 3;            // in front of the ground, behind the landmarks
constexpr int CabinetDrawLevel = 25;    // in front of the landmarks, some of which are whole rooms
constexpr float LabelHeight = 3.1f;     // units; above the health bars of characters in front of the cabinet

/// Builds a door through which enemies come. Its red light warns the players before it opens.
void BuildSpawnPoint(SceneObject& point)
{
    auto& door = point.AddChild("Door");
    AddParts(door, "props/door", DrawOrder::Scenery, DrawLevel);
    door.Add<Animator>("door");
    auto& glow = door.AddChild("RedGlow");
    glow.Add<Sprite>(Drawing("props/door_warning"), DrawOrder::Scenery, DrawLevel + 1);
    door.Add<EnemySpawnDoor>()->m_RedGlow = glow;
}

/// Builds a door that teleports the players in front of it to the door that its property "to" names.
void BuildTeleportDoor(SceneObject& door, const Properties& properties)
{
    AddPassage(door, properties, DrawLevel);
    door.Add<Animator>("door");
    const auto teleporter = door.Add<TeleportDoor>();
    properties.Link("to", [teleporter](SceneObject& other) { teleporter->m_DestinationDoor = other.Get<TeleportDoor>(); });
}

/// Builds a cabinet where players get new supplies. A text above it shows its state.
void BuildCabinet(SceneObject& cabinet)
{
    cabinet.Add<Sprite>(Drawing("props/resupply_cabinet"), DrawOrder::Scenery, CabinetDrawLevel);
    auto& label = cabinet.AddChild("Label");
    label.SetLocalPosition({0, LabelHeight});
    const auto text = label.Add<WorldLabel>("", 0.24f);
    text->SetOrder(DrawOrder::Decals);    // behind the characters and their health bars
    cabinet.Add<ResupplyCabinet>()->m_ResupplyCabinetText = text;
    label.Add<StackedLabel>();    // moves up where it would cover another label
}

/// Builds a street lamp as high as its rectangle in the level.
void BuildLampPost(SceneObject& post, const Properties& properties)
{
    const std::string drawing = "props/lantern";
    const Vec2 drawnSize = Drawing(drawing).Bounds().Size();
    post.SetLocalScale(properties.Size(drawnSize).y / drawnSize.y);
    AddParts(post, drawing, DrawOrder::Scenery, DrawLevel);
}

void BuildDecoration(SceneObject& decoration, const std::string& drawing)
{
    decoration.Add<Sprite>(Drawing(drawing), DrawOrder::Scenery, DrawLevel);
}

/// Builds an area as large as its rectangle in the level. It raises an event when a body enters it. If the level sets no properties, only
/// players trigger it, and only once.
void BuildTrigger(SceneObject& area, const Properties& properties)
{
    const Vec2 size = properties.Size();
    area.SetLayer(Layers::Index("Zone"));
    area.Add<BoxCollider>(size, Vec2{0, size.y / 2}, ColliderKind::Trigger);
    const auto trigger = area.Add<ColliderTrigger>();
    trigger->m_DestroyOnTriggered = properties.Flag("once", true);
    trigger->m_TriggeredByPlayer = properties.Flag("player", true);
    trigger->m_TriggeredByEnemy = properties.Flag("enemy");
}

const Template Templates[] = {
    {"EnemySpawnPoint", BuildSpawnPoint},
    {"TeleportDoor", BuildTeleportDoor},
    {"ResupplyCabinet", BuildCabinet},
    {"ColliderTrigger", BuildTrigger},
    {"LampPost", BuildLampPost},
    {"HalloweenDecoration", [](SceneObject& o) { BuildDecoration(o, "props/halloween_pumpkins"); }},
    {"ChristmasDecoration", [](SceneObject& o) { BuildDecoration(o, "props/christmas_tree"); }},
};
}
}
