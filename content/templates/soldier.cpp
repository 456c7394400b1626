#include "content/templates/soldier.h"

#include "content/templates/figure.h"
#include "content/templates/gear.h"
#include "content/templates/health_bar.h"
#include "engine/drawing/limb.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/sound/audio_source.h"
#include "game/characters/armor.h"
#include "game/characters/burning.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/equipment/item_drawings.h"
#include "game/online/sync_transform.h"
#include "game/weapons/weapon_table.h"

namespace Korvane {
namespace {
constexpr Color EnemyRim = Color::Hex(0x8f1a1c);    // whatever colour he wears

/// The parts that shots find, as boxes along their limbs.
struct LimbShape {
    const char* Joint;
    Vec2 Size, Offset;
};
constexpr LimbShape Limbs[] = {
    {"Torso", {0.30f, 0.70f}, {0, 0.32f}},      {"UpperArmL", {0.16f, 0.33f}, {0, -0.16f}}, {"LowerArmL", {0.15f, 0.30f}, {0, -0.15f}},
    {"UpperArmR", {0.16f, 0.33f}, {0, -0.16f}}, {"LowerArmR", {0.15f, 0.30f}, {0, -0.15f}}, {"UpperLegL", {0.19f, 0.45f}, {0, -0.22f}},
    {"LowerLegL", {0.18f, 0.45f}, {0, -0.22f}}, {"UpperLegR", {0.19f, 0.45f}, {0, -0.22f}}, {"LowerLegR", {0.18f, 0.45f}, {0, -0.22f}},
};

/// Small rounds are drawn over the hand: behind it, nobody would see them.
void BuildRound(SceneObject& round, float length, float width, uint32_t tint)
{
    constexpr float SmallLength = 0.2f;    // units
    const int level = length < SmallLength ? Figure::NearArm + 1 : Figure::NearArm - 1;
    round.Add<Limb>(std::vector<Limb::Joint>{{round, {-length / 2, 0}}, {round, {length / 2, 0}}}, width, level)->SetTint(Color::Hex(tint));
}

/// A pistol's magazine, which sticks out below the hand.
void BuildPistolMagazine(SceneObject& magazine)
{
    constexpr float Length = 0.24f, Width = 0.07f;    // units
    magazine.Add<Limb>(std::vector<Limb::Joint>{{magazine, {}}, {magazine, {0, -Length}}}, Width, Figure::NearArm - 1)
        ->SetTint(Color::Hex(0x59636d));
}

/// Builds what a hand puts into the weapon while it reloads: the magazine of the weapon's drawing, held near its upper end. Weapons
/// without such a part get a rocket or a clip.
void BuildMagazine(SceneObject& magazine, const Weapon::WeaponData& weapon)
{
    const auto& item = *FindItem(weapon.m_EquipmentType);
    const std::string name =
        item.Marks.IsLauncher ? "attachments/" + DrawingName(item.Name.substr(item.Name.find('_') + 1)) : InHandDrawingName(item);
    if (!Drawing::Exists(name))
        return;
    auto& picture = magazine.AddChild("Picture");
    const Drawing whole(name);
    const char* loaded = whole.HasPart("magazine") ? "magazine" : whole.HasPart("cylinder") ? "cylinder" : "bullets";
    if (weapon.m_WeaponType == Weapon::WeaponType::RocketLauncher && !whole.HasPart("magazine"))
        return BuildRound(picture, 0.5f, 0.11f, 0x5f6b45);
    if (!whole.HasPart(loaded))
        return BuildRound(picture, 0.11f, 0.07f, 0xd9a441);
    const Drawing part(name + "#" + loaded);
    const Rect bounds = part.Bounds();
    constexpr float MinMagazineHeight = 0.12f;    // units; in most pistols, only the base plate is drawn
    if (bounds.Size().y < MinMagazineHeight)
        return BuildPistolMagazine(picture);
    picture.SetLocalPosition({-bounds.Center().x, -Lerp(bounds.Min.y, bounds.Max.y, 0.8f)});
    picture.Add<Sprite>(part, DrawOrder::Bodies, Figure::NearArm - 1);
}

/// What a hand can hold while it reloads. Hidden until a reload shows it.
void AddReloadItems(SceneObject& hand)
{
    struct Round {
        const char* Name;
        float Length, Width;    // units
        uint32_t Tint;
    };
    constexpr Round rounds[] = {{"InsertPistolRound", 0.05f, 0.035f, 0xd9a441}, {"InsertShotgunShell", 0.09f, 0.05f, 0xc0392b},
                                {"InsertRifleRound", 0.11f, 0.04f, 0xd9a441},   {"InsertGrenade", 0.13f, 0.1f, 0xb9b5a0},
                                {"InsertGrenadeVOG25", 0.13f, 0.1f, 0x59636d},  {"InsertTankShell", 0.6f, 0.16f, 0xc79a3c}};
    const auto add = [](SceneObject& on, const char* name, float length, float width, uint32_t tint) {
        on.AddChildLater(name, [=](SceneObject& round) { BuildRound(round, length, width, tint); });
    };
    auto& props = hand.AddChild("Props");
    for (const auto& round : rounds)
        add(props, round.Name, round.Length, round.Width, round.Tint);
    props.AddChildLater("Speedloader", [add](SceneObject& loader) {
        add(loader, "Shells", 0.09f, 0.1f, 0xc0392b);
        add(loader, "PistolRounds", 0.05f, 0.08f, 0xd9a441);
    });
    auto& magazines = hand.AddChild("Magazines");
    magazines.SetActive(false);
    for (const auto& weapon : Weapon::WeaponTable::Instance().Rows())
        magazines.AddChildLater(weapon.m_WeaponName, [&weapon](SceneObject& magazine) { BuildMagazine(magazine, weapon); });
}

void BuildBars(SceneObject& soldier, UnitTeam team)
{
    auto& canvas = soldier.AddChild("Canvas");
    canvas.SetLocalPosition({0, 2.28f});
    const auto bar = [&](const char* name, float height, float thickness, Color tint) {
        auto& object = canvas.AddChild(name);
        object.SetLocalPosition({0, height});
        return object.Add<WorldBar>(Vec2{0.88f, thickness}, tint);
    };
    const auto vfx = soldier.Get<HitVFX>();
    vfx->m_HPSlider = bar("HP", 0.08f, 0.085f, HealthBarColor(team));
    vfx->m_OverHPSlider = bar("OverHP", 0.18f, 0.05f, Color::Hex(0xffcf4a));
    vfx->m_ArmorSlider = bar("Armor", 0, 0.05f, Color::Hex(0x69b7ff));
    for (const auto& state : {vfx->m_HPSlider, vfx->m_OverHPSlider, vfx->m_ArmorSlider})
        Whisper(*state, team);
    const auto ui = soldier.Get<CharacterUI>();
    ui->m_Canvas = canvas;
    ui->m_ReloadProgress = bar("Reload", -0.14f, 0.05f, Color::Hex(0xeef3f7));
}
}

void AddDress(SceneObject& soldier, SceneObject& mesh)
{
    const auto gear = soldier.Add<CosmeticController>();
    const auto place = [&](const char* joint, const char* name, Vec2 at, ItemKind kind) -> Ref<SceneObject> {
        auto& parent = mesh.FindBelow(joint)->AddChild(name);
        parent.SetLocalPosition(at);
        AddGear(parent, kind);
        return parent;
    };
    gear->m_HeadCosmeticsParent = place("Head", "Hats", {}, ItemKind::Hat);
    gear->m_BackCosmeticsParent = place("Torso", "BackGear", {-0.1f, 0.34f}, ItemKind::Back);
    gear->m_ChestCosmeticsParent = place("Torso", "ChestGear", {0.02f, 0.3f}, ItemKind::Chest);
    auto& vest = mesh.FindBelow("Torso")->AddChild("Vest");
    vest.SetLocalPosition({0, 0.28f});
    vest.Add<Sprite>(Drawing("gear/vest"), DrawOrder::Bodies, Figure::Chest - 1);
}

Holsters AddHolsters(SceneObject& mesh)
{
    const auto holder = [&](const char* name, Vec2 at, float turn) -> Ref<SceneObject> {
        auto& object = mesh.FindBelow("Torso")->AddChild(name);
        object.SetLocalPose(at, Turn{turn});
        return object;
    };
    const Holsters holsters{holder("RifleHolder", {-0.2f, 0.42f}, -55), holder("PistolHolder", {-0.1f, 0.02f}, -80)};
    holsters.Pistol->AddChild("Holster").Add<Sprite>(Drawing("gear/holster"), DrawOrder::Bodies, Figure::Weapon + 1);
    return holsters;
}

Ref<Sprite> AddShield(SceneObject& mesh)
{
    constexpr float Upright = -105;    // degrees, on the arm that holds it before the chest
    // Not below the hand: that one keeps the turn of the last weapon which it has held.
    auto& shield = mesh.FindBelow("LowerArmL")->AddChild("BallisticShield");
    shield.SetLocalPose({0, -Figure::LowerArm}, Turn{Upright});
    return shield.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::Weapon - 1);    // he fires past it
}

void BuildSoldier(SceneObject& soldier, HumanoidBaseController& brain, UnitTeam team, std::string_view layer, Color tint)
{
    soldier.SetLayer(Layers::Index(layer));
    soldier.Add<SortingGroup>();
    soldier.Add<AudioSource>();
    const auto body = soldier.Add<Body>();
    body->SetMass(1);
    body->SetFixedRotation(true);
    soldier.Add<BoxCollider>(Vec2{0.5f, 1.8f}, Vec2{0, 0.9f}, ColliderKind::Hull)->m_Friction = 0;

    auto& turning = soldier.AddChild("Body");
    auto& mesh = turning.AddChild("Mesh");
    Figure::Build(mesh, tint);
    if (team == UnitTeam::Enemy) {
        for (const auto& limb : mesh.AllInChildren<Limb>())
            limb->SetRimTint(EnemyRim);
    }
    mesh.Add<Animator>("humanoid");
    for (const auto& limb : Limbs)
        mesh.FindBelow(limb.Joint)->Add<BoxCollider>(limb.Size, limb.Offset, ColliderKind::Limb);
    mesh.FindBelow("Head")->Add<CircleCollider>(0.2f, Vec2{}, ColliderKind::Limb);

    auto& corpse = soldier.AddChild("Corpse");
    corpse.SetLayer(Layers::Index("Debris"));
    const auto dead = corpse.Add<BoxCollider>(Vec2{1.6f, 0.2f}, Vec2{0, 0.1f});

    const auto armor = soldier.Add<Armor>();
    const auto health = soldier.Add<Health>();
    health->m_Armor = armor;
    soldier.Add<HitVFX>();
    soldier.Add<CharacterUI>();
    soldier.Add<HumanoidAnimationController>();
    soldier.Add<CharacterCondition::Burning>()->m_FlameSpawnPosition = mesh.FindBelow("Torso");
    soldier.Add<Multiplayer::SyncTransform>();
    auto& feet = soldier.AddChild("GroundCheck");
    feet.SetLocalPosition({0, 0.1f});
    const auto movement = soldier.Add<CharacterMovementController>();
    movement->m_GroundCheck = feet;
    movement->m_WhatIsGround = Layers::Mask("Ground");

    AddDress(soldier, mesh);

    brain.m_UnitTeam = team;
    brain.m_MeshRoot = mesh;
    brain.m_ExplosionPoint = mesh.FindBelow("Torso");
    brain.m_WeaponHolder = mesh.FindBelow("WeaponHolder");
    brain.m_ShootPoint = mesh.FindBelow("Muzzle");
    brain.m_DeadCollider = dead;
    AddReloadItems(*mesh.FindBelow("HandL"));
    AddReloadItems(*mesh.FindBelow("HandR"));
    brain.m_LeftHandReloadItemsTransform = mesh.FindBelow("HandL")->Child("Props");
    brain.m_RightHandReloadItemsTransform = mesh.FindBelow("HandR")->Child("Props");
    brain.m_LeftHandReloadItemsMags = mesh.FindBelow("HandL")->Child("Magazines");
    brain.m_RightHandReloadItemsMags = mesh.FindBelow("HandR")->Child("Magazines");
    brain.m_AmputatedMaps = {
        {"Head", "", "GoreHeadRipped", "StumpNeck"}, {"Head_1", "Head", "", ""},
        {"UpperArmL", "", "GoreArm", "StumpArm"},    {"LowerArmL", "UpperArmL", "", ""},
        {"UpperArmR", "", "GoreArm", "StumpArm"},    {"LowerArmR", "UpperArmR", "", ""},
        {"UpperLegL", "LowerLegL", "", ""},          {"LowerLegL", "", "GoreLeg", "StumpLeg"},
        {"UpperLegR", "LowerLegR", "", ""},          {"LowerLegR", "", "GoreLeg", "StumpLeg"},
    };
    BuildBars(soldier, team);
}
}
