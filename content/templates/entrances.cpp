// Where people come into a level, what it keeps ready for them, and what hangs in it at its season.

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
void BuildSpawnPoint(SceneObject& point)
{
    auto& door = point.AddChild("Door");
    AddParts(door, "props/door", DrawOrder::Scenery, 3);
    door.Add<Animator>("door");
    auto& glow = door.AddChild("RedGlow");
    glow.Add<Sprite>(Drawing("props/door_warning"), DrawOrder::Scenery, 4);
    door.Add<EnemySpawnDoor>()->m_RedGlow = glow;
}

/// It takes whoever stands right before it to its partner, at the other end of the level.
void BuildTeleportDoor(SceneObject& door, const Properties& properties)
{
    AddPassage(door, properties, 3);
    door.Add<Animator>("door");
    const auto way = door.Add<TeleportDoor>();
    properties.Link("to", [way](SceneObject& other) { way->m_DestinationDoor = other.Get<TeleportDoor>(); });
}

void BuildCabinet(SceneObject& cabinet)
{
    cabinet.Add<Sprite>(Drawing("props/resupply_cabinet"), DrawOrder::Scenery, 25);    // before the landmarks, which may be whole rooms
    auto& label = cabinet.AddChild("Label");
    label.SetLocalPosition({0, 3.1f});    // above the bars of whoever stands before it
    const auto words = label.Add<WorldLabel>("", 0.24f);
    words->SetOrder(DrawOrder::Decals);    // behind whoever fights there, and his bars
    cabinet.Add<ResupplyCabinet>()->m_ResupplyCabinetText = words;
    label.Add<KeptClear>();
}

/// As tall as it is drawn in the level.
void BuildLampPost(SceneObject& post, const Properties& properties)
{
    const Drawing drawing("props/lantern");
    const float scale = properties.Size(drawing.Bounds().Size()).y / drawing.Bounds().Size().y;
    post.SetLocalScale(scale);
    AddParts(post, "props/lantern", DrawOrder::Scenery, 3);
}

void BuildDecoration(SceneObject& decoration, const std::string& drawing)
{
    decoration.Add<Sprite>(Drawing(drawing), DrawOrder::Scenery, 3);
}

/// As large as it is drawn in the level.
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
