// What a guarded place is made of: guards, cameras, hiding places, loot and doors.

#include "content/scenes/battle.h"
#include "content/templates/passage.h"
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
constexpr int Level = 24;    // among the scenery: before the landmarks, which may be whole rooms

Ref<StealthDetector> AddDetector(SceneObject& object, float height)
{
    auto& sign = object.AddChild("StealthStatusIcon");
    sign.SetLocalPosition({0, height});
    const auto detector = object.Add<StealthDetector>();
    detector->m_StealthStatusIcon = sign.Add<Sprite>(Drawing("icons/stealth_look"), DrawOrder::Labels);
    return detector;
}

void BuildGuard(SceneObject& guard)
{
    const auto brain = guard.Add<HumanoidStealthCharacter>();
    brain->m_CrouchBonus[static_cast<size_t>(Difficulty::Extreme)] = 22;
    auto& drops = guard.AddChild("ItemSpawnPosition");
    drops.SetLocalPosition({0, 1});
    brain->m_ItemSpawnPosition = drops;
    BuildSoldier(guard, *brain, UnitTeam::Enemy, "Enemy", UnitColor::EnemyUnitColor);
    AddDetector(guard, 2.8f);
    auto& neck = guard.AddChild("TakeDown");
    neck.SetLayer(Layers::Index("TakeDown"));
    neck.Add<BoxCollider>(Vec2{0.5f, 1.6f}, Vec2{0, 0.9f}, ColliderKind::Hull);
}

void BuildCamera(SceneObject& camera)
{
    camera.Add<Sprite>(Drawing("props/security_camera"), DrawOrder::Scenery, Level + 1);
    auto& light = camera.AddChild("ActiveLight");
    light.SetLocalPosition({-0.36f, 0.02f});
    light.Add<Sprite>(Drawing("props/camera_light"), DrawOrder::Scenery, Level + 2);
    light.AddChild("Beam").Add<Sprite>(Drawing("props/camera_beam"), DrawOrder::Scenery, Level - 1);
    AddDetector(camera, 0.7f)->m_CanBeNoticedByBothDirection = false;
    camera.Add<StealthCCTV>()->m_ActiveLight = light;
}

/// A player can use it while he stands before it.
void AddReach(SceneObject& object, const Drawing& picture)
{
    object.SetLayer(Layers::Index("Zone"));
    object.Add<BoxCollider>(Vec2{std::max(picture.Bounds().Size().x, 1.2f), 2}, Vec2{0, 1}, ColliderKind::Trigger);
}

template <class Kind, class... Args>
Ref<Kind> BuildUsable(SceneObject& object, const std::string& drawing, Args... arguments)
{
    const Drawing picture(drawing);
    object.Add<Sprite>(picture, DrawOrder::Scenery, Level);
    AddReach(object, picture);
    return object.Add<Kind>(arguments...);
}

/// A text above a place; whoever knows what happens there writes it.
Ref<WorldLabel> AddSign(SceneObject& place, float height)
{
    auto& sign = place.AddChild("Sign");
    sign.SetLocalPosition({0, height});
    return sign.Add<WorldLabel>("", 0.24f);
}

void BuildHidingSpot(SceneObject& spot)
{
    const auto hidable = BuildUsable<Hidable>(spot, "props/locker");
    hidable->m_Indicator = AddSign(spot, 2.3f);
    auto& eyes = spot.AddChild("Eyes");
    eyes.Add<Sprite>(Drawing("props/locker_eyes"), DrawOrder::Scenery, Level + 1);
    hidable->m_Eyes = eyes;
    auto& view = spot.AddChild("CameraPosition");
    view.SetLocalPosition({0, Battle::CameraHeight});
    hidable->m_CameraPosition = view;
}

void BuildGuardPost(SceneObject& post, const Properties& properties)
{
    const auto point = post.Add<StealthEnemySpawnPoint>();
    point->m_Weapon = EnumValue<Equipment>(properties.Text("weapon", "Weapon_Glock17")).value_or(Equipment::Weapon_Glock17);
    point->m_LookingLeft = properties.Flag("left", true);
    if (const float walk = properties.Number("walk"); walk != 0)
        point->m_PatrolPoints = {walk};
}

Template Lootable(const char* name, const std::string& drawing, LootType type)
{
    return Template(name, [=](SceneObject& o) { BuildUsable<Loot>(o, "props/" + drawing, type); });
}

/// Between the sections of a building. The mission says where it leads.
Template BuildingDoor(const char* name, const char* drawing, TransitionType type)
{
    return Template(name, [=](SceneObject& o) { BuildUsable<MapTransition>(o, drawing)->m_TransitionType = type; });
}

/// It stays open behind whoever has been inside, so that one sees which rooms are left.
void BuildTowerDoor(SceneObject& door)
{
    constexpr float Hinge = -0.42f, Ajar = 0.4f;    // units; of the leaf's width
    BuildUsable<MapTransition>(door, "props/tower_door")->m_TransitionType = TransitionType::InDoor;
    auto& open = door.AddChild("Open");
    open.Add<Sprite>(Drawing("props/tower_door#open"), DrawOrder::Scenery, Level + 1);
    auto& leaf = open.AddChild("Leaf");
    leaf.SetLocalPosition({Hinge, 0});
    leaf.SetLocalScale({Ajar, 1});
    leaf.Add<Sprite>(Drawing("props/tower_door_leaf"), DrawOrder::Scenery, Level + 2);
    open.SetActive(false);
}

/// It only shows.
void BuildGrenade(SceneObject& grenade, const char* picture, SceneryGrenade::Effect effect)
{
    constexpr float InHandScale = 0.42f;    // of the pictures in lists
    grenade.SetLocalScale(InHandScale);
    grenade.Add<Sprite>(Drawing(picture), DrawOrder::Effects);
    grenade.Add<SceneryGrenade>(effect);
}

/// It waits at the way out. Its engine starts when somebody is to get in.
void BuildEscapeCar(SceneObject& car)
{
    const Drawing drawing("props/escape_car");
    car.Add<Sprite>(drawing, DrawOrder::Scenery, Level + 1);
    auto& engine = car.AddChild("Engine");
    engine.SetActive(false);
    auto& lamp = engine.AddChild("Lamp");
    lamp.SetLocalPosition(*drawing.Point("lamp"));
    lamp.Add<Sprite>(Drawing("props/car_lights"), DrawOrder::Scenery, Level + 2);
    auto& exhaust = engine.AddChild("Exhaust");
    exhaust.SetLocalPosition(*drawing.Point("exhaust"));
    exhaust.Add<Particles>(ParticleStyle{.Burst = 0,
                                         .Rate = 14,
                                         .Life = {0.6f, 1.3f},
                                         .Speed = {0.5f, 1.1f},
                                         .Direction = 20,
                                         .Spread = 30,
                                         .Gravity = -0.6f,
                                         .Size = {0.12f, 0.6f},
                                         .Birth = Color::Hex(0xd8dde2, 0.45f),
                                         .End = Color::Hex(0xd8dde2, 0)});
    const auto sound = engine.Add<AudioSource>();
    sound->SetClip(Sound("EngineAmbientSound"));
    sound->SetLoops(true);
    sound->SetPlayOnEnable(true);
    sound->SetPlaced(true);
}

/// Parts the yard from the inner rooms. Only its doors lead through.
void BuildWall(SceneObject& wall)
{
    wall.SetLayer(Layers::Index("Ground"));
    wall.Add<Sprite>(Drawing("props/bunker_wall"), DrawOrder::Scenery, Level + 2);
    wall.Add<BoxCollider>(Vec2{1.7f, 12}, Vec2{0, 6});
}

/// Soldiers whom a wall stops come out on its other side.
void BuildTeleporter(SceneObject& area, const Properties& properties)
{
    const Vec2 size = properties.Size();
    area.SetLayer(Layers::Index("Zone"));
    area.Add<BoxCollider>(size, Vec2{0, size.y / 2}, ColliderKind::Trigger);
    properties.Link("to",
                    [teleporter = area.Add<AITeleporter>()](SceneObject& other) { teleporter->m_Destination = other.Get<AITeleporter>(); });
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
    {"Boiler", [](SceneObject& o) { o.Add<Sprite>(Drawing("props/boiler"), DrawOrder::Scenery, Level - 1); }},
    {"BombSpot", [](SceneObject& o) { BuildUsable<PlantBombInteraction>(o, "props/bomb_spot"); }},
    {"C4_Side",
     [](SceneObject& o) {
         o.Add<Sprite>(Drawing("props/bomb"), DrawOrder::Scenery, Level + 1);
         auto& glow = o.AddChild("Glow");
         glow.SetLocalPosition({0.1f, 0.12f});
         glow.Add<Sprite>(Drawing("props/camera_light"), DrawOrder::Scenery, Level + 2);
         o.Add<SceneryC4>()->m_GlowObject = glow;
     }},
    {"WeaponCache", [](SceneObject& o) { BuildUsable<DestroyWeaponCacheInteraction>(o, "props/weapon_crate"); }},
    {"SceneryIncendiaryGrenade", [](SceneObject& o) { BuildGrenade(o, "icons/incendiary", {"FlameExplosion", "ExplosionSounds", 13}); }},
    {"ScenerySmokeGrenade", [](SceneObject& o) { BuildGrenade(o, "icons/nanohealinggrenade", {"GreenSmoke", "SmokeExplosionSound", 30}); }},
    {"Passage",
     [](SceneObject& o, const Properties& p) {
         AddPassage(o, p, Level);
         AddReach(o, Drawing("props/passage"));
         const auto door = o.Add<Transition>();
         door->m_TransitionType = EnumValue<TransitionType>(p.Text("leads")).value_or(TransitionType::Unknown);
         p.Link("to", [door](SceneObject& other) { door->m_Destination = other; });
     }},
    BuildingDoor("TowerEntrance", "props/tower_entrance", TransitionType::Entrance),
    {"TowerDoor", BuildTowerDoor},
    BuildingDoor("TowerStairs", "props/tower_stairs", TransitionType::StairUp),
    {"EscapeCar", BuildEscapeCar},
    {"EscapePoint", [](SceneObject& o) { o.Add<Sprite>(Drawing("props/flag"), DrawOrder::Scenery, Level); }},
};
}
}
