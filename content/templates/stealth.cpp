// Templates of the stealth missions: guards, cameras, hiding places, loot and doors.

#include "content/scenes/battle.h"
#include "content/templates/passage.h"
#include "content/templates/smoke.h"
#include "content/templates/soldier.h"
#include "engine/core/enum_name.h"
#include "engine/drawing/particles.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_source.h"
#include "game/ai/humanoid_stealth_character.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_color.h"
#include "game/scenery/ai_teleporter.h"
#include "game/scenery/guard_post.h"
#include "game/scenery/hidable.h"
#include "game/scenery/loot.h"
#include "game/scenery/mission_interactions.h"
#include "game/scenery/scenery_c4.h"
#include "game/scenery/scenery_grenade.h"
#include "game/scenery/security_cameras.h"
#include "game/scenery/transition.h"

namespace Korvane {
using namespace Interaction;

namespace {
constexpr int DrawLevel = 24;    // in front of the landmarks, some of which are whole rooms

/// Lets a guard or camera detect players. An icon, `iconHeight` units above the origin of `object`, shows whether a player has been
/// noticed.
Ref<StealthDetector> AddDetector(SceneObject& object, float iconHeight)
{
    auto& icon = object.AddChild("StealthStatusIcon");
    icon.SetLocalPosition({0, iconHeight});
    const auto detector = object.Add<StealthDetector>();
    detector->m_StealthStatusIcon = icon.Add<Sprite>(Drawing("icons/stealth_look"), DrawOrder::Labels);
    return detector;
}

/// Builds an enemy soldier who detects players. Players beside him can take him down while he hasn't noticed anybody.
void BuildGuard(SceneObject& guard)
{
    const auto brain = guard.Add<HumanoidStealthCharacter>();
    // Percentage points, added to the chance to crouch when a target comes into range. Ordinary soldiers get 20.
    brain->m_CrouchBonus[static_cast<size_t>(Difficulty::Extreme)] = 22;
    auto& drops = guard.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});    // items that the guard drops appear here
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(guard, *brain, UnitTeam::Enemy, "Enemy", UnitColor::EnemyUnitColor);
    constexpr float iconHeight = 2.8f;    // units; above the health bar
    AddDetector(guard, iconHeight);
    auto& takeDownArea = guard.AddChild("TakeDown");    // a player whose "TakeDownReach" touches it can take the guard down
    takeDownArea.SetLayer(Layers::Index("TakeDown"));
    takeDownArea.Add<BoxCollider>(Vec2{0.5f, 1.6f}, Vec2{0, 0.9f}, ColliderKind::Figure);    // bullets pass through a figure
}

/// Builds a security camera, which detects players while it is switched on.
void BuildCamera(SceneObject& camera)
{
    camera.Add<Sprite>(Drawing("props/security_camera"), DrawOrder::Scenery, DrawLevel + 1);
    auto& light = camera.AddChild("ActiveLight");    // visible, with its beam, while the camera is switched on
    light.SetLocalPosition({-0.36f, 0.02f});
    light.Add<Sprite>(Drawing("props/camera_light"), DrawOrder::Scenery, DrawLevel + 2);
    light.AddChild("Beam").Add<Sprite>(Drawing("props/camera_beam"), DrawOrder::Scenery, DrawLevel - 1);
    constexpr float iconHeight = 0.7f;    // units
    const auto detector = AddDetector(camera, iconHeight);
    detector->m_CanBeNoticedByBothDirection = false;    // guards who have detected a player only alert it from the front
    camera.Add<StealthCCTV>()->m_ActiveLight = light;
}

/// Adds the area in which a player can use an object. It is as wide as the drawing, but at least `minWidth`.
void AddUseArea(SceneObject& object, const Drawing& picture)
{
    constexpr float minWidth = 1.2f, height = 2;    // units
    const float width = std::max(picture.Bounds().Size().x, minWidth);
    object.SetLayer(Layers::Index("Zone"));
    object.Add<BoxCollider>(Vec2{width, height}, Vec2{0, height / 2}, ColliderKind::Trigger);
}

/// Builds an object that players can use. `Kind` is the component that says what happens then; `arguments` go to its constructor.
template <class Kind, class... Args>
Ref<Kind> BuildUsable(SceneObject& object, const std::string& drawing, Args... arguments)
{
    const Drawing picture(drawing);
    object.Add<Sprite>(picture, DrawOrder::Scenery, DrawLevel);
    AddUseArea(object, picture);
    return object.Add<Kind>(arguments...);
}

/// Adds an empty label `height` units above the origin of an object.
Ref<WorldLabel> AddLabel(SceneObject& object, float height)
{
    auto& sign = object.AddChild("Sign");
    sign.SetLocalPosition({0, height});
    return sign.Add<WorldLabel>("", 0.24f);
}

/// Builds a locker in which a player can hide.
void BuildHidingSpot(SceneObject& spot)
{
    constexpr float labelHeight = 2.3f;    // units
    const auto hidingSpot = BuildUsable<Hidable>(spot, "props/locker");
    hidingSpot->m_Indicator = AddLabel(spot, labelHeight);    // shows "Hide" or "Exit"
    auto& eyes = spot.AddChild("Eyes");    // the eyes of the hidden player; visible only while the local player is inside
    eyes.Add<Sprite>(Drawing("props/locker_eyes"), DrawOrder::Scenery, DrawLevel + 1);
    hidingSpot->m_Eyes = eyes;
    auto& cameraPosition = spot.AddChild("CameraPosition");
    cameraPosition.SetLocalPosition({0, Battle::CameraHeight});
    hidingSpot->m_CameraPosition = cameraPosition;    // the camera looks at it while the local player hides here
}

/// Builds the place where a guard appears. The properties from the level choose the guard's weapon, direction and patrol.
void BuildGuardPost(SceneObject& post, const Properties& properties)
{
    constexpr auto defaultWeapon = Equipment::Weapon_Glock17;
    const auto point = post.Add<StealthEnemySpawnPoint>();
    point->m_Weapon = EnumValue<Equipment>(properties.Text("weapon")).value_or(defaultWeapon);
    point->m_LookingLeft = properties.Flag("left", true);
    const float patrolDistance = properties.Number("walk");    // units to the right; negative: to the left
    const bool isPatrolling = patrolDistance != 0;
    if (isPatrolling)
        point->m_PatrolPoints = {patrolDistance};    // the guard walks between the post and this point
}

Template Lootable(const char* name, const std::string& drawing, LootType type)
{
    return Template(name, [=](SceneObject& o) { BuildUsable<Loot>(o, "props/" + drawing, type); });
}

/// Returns the template of a door between two sections of a building. The mission decides which section is behind it.
Template BuildingDoor(const char* name, const char* drawing, TransitionType type)
{
    return Template(name, [=](SceneObject& o) { BuildUsable<MapTransition>(o, drawing)->m_TransitionType = type; });
}

/// Builds the door of a room in a tower. When the players have been in the room, the mission shows the child "Open": the open door.
void BuildTowerDoor(SceneObject& door)
{
    constexpr float hingePosition = -0.42f;    // units from the middle of the door; negative: to the left
    constexpr float openLeafWidth = 0.4f;      // factor; an open leaf looks narrower, because it is seen from the side
    BuildUsable<MapTransition>(door, "props/tower_door")->m_TransitionType = TransitionType::InDoor;
    auto& open = door.AddChild("Open");
    open.Add<Sprite>(Drawing("props/tower_door#open"), DrawOrder::Scenery, DrawLevel + 1);
    auto& leaf = open.AddChild("Leaf");
    leaf.SetLocalPosition({hingePosition, 0});
    leaf.SetLocalScale({openLeafWidth, 1});
    leaf.Add<Sprite>(Drawing("props/tower_door_leaf"), DrawOrder::Scenery, DrawLevel + 2);
    open.SetActive(false);
}

/// Builds a grenade of a scripted scene. It shows its effect, but deals no damage.
void BuildGrenade(SceneObject& grenade, const char* picture, SceneryGrenade::Effect effect)
{
    constexpr float scale = 0.42f;    // 1 is the size of the icon
    grenade.SetLocalScale(scale);
    grenade.Add<Sprite>(Drawing(picture), DrawOrder::Effects);
    grenade.Add<SceneryGrenade>(effect);
}

/// Builds the car in which the players escape. The mission activates its child "Engine": then the lights are on and the engine runs.
void BuildEscapeCar(SceneObject& car)
{
    const Drawing drawing("props/escape_car");
    car.Add<Sprite>(drawing, DrawOrder::Scenery, DrawLevel + 1);
    auto& engine = car.AddChild("Engine");
    engine.SetActive(false);
    auto& lamp = engine.AddChild("Lamp");    // the drawing of the car has the points "lamp" and "exhaust"
    lamp.SetLocalPosition(*drawing.Point("lamp"));
    lamp.Add<Sprite>(Drawing("props/car_lights"), DrawOrder::Scenery, DrawLevel + 2);
    constexpr float backwardsAndUp = 20;    // degrees above the right, because the car faces left
    auto& exhaust = engine.AddChild("Exhaust");
    exhaust.SetLocalPosition(*drawing.Point("exhaust"));
    exhaust.Add<Particles>(ParticleStyle{.Burst = NoBurst,
                                         .Rate = 14,
                                         .Life = {0.6f, 1.3f},
                                         .Speed = {0.5f, 1.1f},
                                         .Direction = backwardsAndUp,
                                         .Spread = 30,
                                         .Gravity = -0.6f,         // negative: the smoke rises
                                         .Size = {0.12f, 0.6f},    // at the start and at the end
                                         .StartColor = Color::Hex(0xd8dde2, 0.45f),
                                         .EndColor = Color::Hex(0xd8dde2, 0)});
    const auto sound = engine.Add<AudioSource>();
    sound->SetClip(Sound("EngineAmbientSound"));
    sound->SetLoops(true);
    sound->SetPlayOnEnable(true);
    sound->SetPositional(true);
}

/// Builds a wall that nobody can pass. Doors with the template "Passage" lead to its other side.
void BuildWall(SceneObject& wall)
{
    wall.SetLayer(Layers::Index("Ground"));
    wall.Add<Sprite>(Drawing("props/bunker_wall"), DrawOrder::Scenery, DrawLevel + 2);
    wall.Add<BoxCollider>(Vec2{1.7f, 12}, Vec2{0, 6});
}

/// Builds an area that teleports AI soldiers to another such area, so that they get past walls. The property "to" refers to that area.
void BuildTeleporter(SceneObject& area, const Properties& properties)
{
    const Vec2 size = properties.Size();
    area.SetLayer(Layers::Index("Zone"));
    area.Add<BoxCollider>(size, Vec2{0, size.y / 2}, ColliderKind::Trigger);
    const auto teleporter = area.Add<AITeleporter>();
    properties.Link("to", [teleporter](SceneObject& other) { teleporter->m_Destination = other.Get<AITeleporter>(); });
}

const Template Templates[] = {
    {"StealthEnemy", BuildGuard},
    {"StealthCCTV", BuildCamera},
    {"CameraPlace", [](SceneObject& o, const Properties& p) { o.Add<StealthCCTVCreator>()->FacingLeft = p.Flag("left", true); }},
    {"CameraSwitch", [](SceneObject& o) { BuildUsable<DisableCCTVsInteraction>(o, "props/switch_box"); }},
    {"HidingSpot", BuildHidingSpot},
    {"GuardPost", BuildGuardPost},
    {"Wall", BuildWall},
    {"AITeleporter", BuildTeleporter},
    {"LootSpot", [](SceneObject& o, const Properties& p) { o.Add<LootSpot>()->m_LootName = p.Text("loot", "Documents"); }},
    Lootable("Documents", "documents", LootType::Document),
    Lootable("LootWeapon", "weapon_crate", LootType::Weapon),
    Lootable("LootDrugs", "drugs", LootType::Drug),
    Lootable("LootBloodSample", "sample_case", LootType::BloodSample),
    Lootable("LootAmmoBox", "ammo_crate", LootType::AmmoBox),
    Lootable("LootMedkit", "medikit", LootType::Medkit),
    Lootable("LootHelmet", "helmet", LootType::ArmorHelmet),
    Lootable("LootVest", "armor", LootType::ArmorVest),
    {"Boiler", [](SceneObject& o) { o.Add<Sprite>(Drawing("props/boiler"), DrawOrder::Scenery, DrawLevel - 1); }},
    {"BombSpot", [](SceneObject& o) { BuildUsable<PlantBombInteraction>(o, "props/bomb_spot"); }},
    {"C4_Side",
     [](SceneObject& object) {
         object.Add<Sprite>(Drawing("props/bomb"), DrawOrder::Scenery, DrawLevel + 1);
         auto& glow = object.AddChild("Glow");
         glow.SetLocalPosition({0.1f, 0.12f});
         glow.Add<Sprite>(Drawing("props/camera_light"), DrawOrder::Scenery, DrawLevel + 2);
         object.Add<SceneryC4>()->m_GlowObject = glow;
     }},
    {"WeaponCache", [](SceneObject& o) { BuildUsable<DestroyWeaponCacheInteraction>(o, "props/weapon_crate"); }},
    {"SceneryIncendiaryGrenade",
     [](SceneObject& o) { BuildGrenade(o, "icons/incendiary", {.Name = "FlameExplosion", .Sounds = "ExplosionSounds", .Seconds = 13}); }},
    {"ScenerySmokeGrenade",
     [](SceneObject& object) {
         const char* const greenGrenade = "icons/nanohealinggrenade";    // there is no drawing of a smoke grenade
         BuildGrenade(object, greenGrenade, {.Name = "GreenSmoke", .Sounds = "SmokeExplosionSound", .Seconds = 30});
     }},
    {"Passage",
     [](SceneObject& object, const Properties& properties) {
         AddPassage(object, properties, DrawLevel);
         AddUseArea(object, Drawing("props/passage"));
         const auto door = object.Add<Transition>();
         door->m_TransitionType = EnumValue<TransitionType>(properties.Text("leads")).value_or(TransitionType::Unknown);
         properties.Link("to", [door](SceneObject& other) { door->m_Destination = other; });
     }},
    BuildingDoor("TowerEntrance", "props/tower_entrance", TransitionType::Entrance),
    {"TowerDoor", BuildTowerDoor},
    BuildingDoor("TowerStairs", "props/tower_stairs", TransitionType::StairUp),
    {"EscapeCar", BuildEscapeCar},
    {"EscapePoint", [](SceneObject& o) { o.Add<Sprite>(Drawing("props/flag"), DrawOrder::Scenery, DrawLevel); }},
};
}
}
