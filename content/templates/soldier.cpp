#include "content/templates/soldier.h"

#include "content/templates/figure.h"
#include "content/templates/gear.h"
#include "content/templates/health_bar.h"
#include "content/templates/thick_line.h"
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
#include "game/weapons/weapon_base.h"
#include "game/weapons/weapon_table.h"

#include <span>

namespace Korvane {
namespace {
constexpr Color EnemyOutline = Color::Hex(0x8f1a1c);

/// A box that shots can hit. It follows a joint of the figure.
struct LimbBox {
    const char* Joint;
    Vec2 Size, Offset;    // units
};
constexpr LimbBox LimbBoxes[] = {
    {"Torso", {0.30f, 0.70f}, {0, 0.32f}},      {"UpperArmL", {0.16f, 0.33f}, {0, -0.16f}}, {"LowerArmL", {0.15f, 0.30f}, {0, -0.15f}},
    {"UpperArmR", {0.16f, 0.33f}, {0, -0.16f}}, {"LowerArmR", {0.15f, 0.30f}, {0, -0.15f}}, {"UpperLegL", {0.19f, 0.45f}, {0, -0.22f}},
    {"LowerLegL", {0.18f, 0.45f}, {0, -0.22f}}, {"UpperLegR", {0.19f, 0.45f}, {0, -0.22f}}, {"LowerLegR", {0.18f, 0.45f}, {0, -0.22f}},
};

/// A cartridge, grenade or rocket that a hand puts into a weapon.
struct Round {
    const char* Name;
    float Length, Width;    // units
    uint32_t Tint;
};
constexpr Round SingleRounds[] = {{"InsertPistolRound", 0.05f, 0.035f, 0xd9a441}, {"InsertShotgunShell", 0.09f, 0.05f, 0xc0392b},
                                  {"InsertRifleRound", 0.11f, 0.04f, 0xd9a441},   {"InsertGrenade", 0.13f, 0.1f, 0xb9b5a0},
                                  {"InsertGrenadeVOG25", 0.13f, 0.1f, 0x59636d},  {"InsertTankShell", 0.6f, 0.16f, 0xc79a3c}};
/// Speedloaders, which put all rounds into a revolver at once.
constexpr Round Speedloaders[] = {{"Shells", 0.09f, 0.1f, 0xc0392b}, {"PistolRounds", 0.05f, 0.08f, 0xd9a441}};
constexpr Round Rocket{"Rocket", 0.5f, 0.11f, 0x5f6b45};
constexpr Round Cartridge{"Cartridge", 0.11f, 0.07f, 0xd9a441};

/// Draws a round. Small rounds are drawn in front of the hand, which would hide them.
void BuildRound(SceneObject& object, const Round& round)
{
    constexpr float maxSmallLength = 0.2f;    // units
    const int level = round.Length < maxSmallLength ? Figure::NearArm + 1 : Figure::NearArm - 1;
    const Vec2 leftEnd{-round.Length / 2, 0}, rightEnd{round.Length / 2, 0};
    AddThickLine(object, leftEnd, rightEnd, round.Width, level)->SetTint(Color::Hex(round.Tint));
}

/// Adds the rounds as hidden children. Each is built when it is first shown.
void AddLazyRounds(SceneObject& parent, std::span<const Round> rounds)
{
    for (const auto& round : rounds)
        parent.AddLazyChild(round.Name, [&round](SceneObject& object) { BuildRound(object, round); });
}

/// Builds a pistol magazine that is visible below the hand.
void BuildPistolMagazine(SceneObject& magazine)
{
    constexpr float Length = 0.24f, Width = 0.07f;    // units
    const Vec2 hand, lowerEnd{0, -Length};
    AddThickLine(magazine, hand, lowerEnd, Width, Figure::NearArm - 1)->SetTint(Color::Hex(0x59636d));
}

/// Returns the name of the part of a weapon's drawing that is replaced when the weapon is reloaded. Returns null if there is none.
const char* FindMagazinePart(const Drawing& weapon)
{
    for (const char* part : {"magazine", "cylinder", "bullets"}) {
        if (weapon.HasPart(part))
            return part;
    }
    return nullptr;
}

/// Builds a magazine that looks like the one in the weapon's drawing. If too little of it is visible there, builds a pistol magazine
/// instead.
void BuildMagazineFromDrawing(SceneObject& magazine, const std::string& weaponDrawing, const char* partName)
{
    constexpr float minVisibleHeight = 0.12f;    // units
    constexpr float gripHeight = 0.8f;           // where the hand holds the magazine: share of its height, from its lower end
    const Drawing part(weaponDrawing + "#" + partName);
    const Rect bounds = part.Bounds();
    if (bounds.Size().y < minVisibleHeight) {
        BuildPistolMagazine(magazine);
        return;
    }
    const Vec2 grip{bounds.Center().x, Lerp(bounds.Min.y, bounds.Max.y, gripHeight)};
    magazine.SetLocalPosition({-grip.x, -grip.y});    // moves the grip to the hand
    magazine.Add<Sprite>(part, DrawOrder::Bodies, Figure::NearArm - 1);
}

/// Builds the rocket that a hand puts into a rocket launcher. It looks like the one in the launcher's drawing, if that shows a rocket.
void BuildRocket(SceneObject& rocket, const std::string& launcherDrawing)
{
    constexpr const char* rocketPart = "magazine";    // name of the rocket in the drawings
    if (Drawing(launcherDrawing).HasPart(rocketPart))
        BuildMagazineFromDrawing(rocket, launcherDrawing, rocketPart);
    else
        BuildRound(rocket, Rocket);
}

std::string DrawingNameOf(const ItemEntry& weapon)
{
    const bool isMountedOnOtherWeapon = weapon.Marks.IsSubWeapon;
    if (!isMountedOnOtherWeapon)
        return InHandDrawingName(weapon);
    const auto nameWithoutKind = weapon.Name.substr(weapon.Name.find('_') + 1);    // without "WeaponGadget_"
    return "attachments/" + DrawingName(nameWithoutKind);
}

/// Builds what a hand puts into the weapon while it reloads: its magazine, a rocket, or a cartridge if the drawing shows no magazine.
void BuildMagazine(SceneObject& magazine, const Weapon::WeaponData& weapon)
{
    const std::string drawingName = DrawingNameOf(*FindItem(weapon.m_EquipmentType));
    if (!Drawing::Exists(drawingName))
        return;    // bare hands, for example
    auto& picture = magazine.AddChild("Picture");
    const char* magazinePart = FindMagazinePart(Drawing(drawingName));
    if (weapon.m_WeaponType == Weapon::WeaponType::RocketLauncher)
        BuildRocket(picture, drawingName);
    else if (magazinePart)
        BuildMagazineFromDrawing(picture, drawingName, magazinePart);
    else
        BuildRound(picture, Cartridge);
}

/// Adds the rounds and magazines that a hand may hold during a reload. They are hidden until `ReloadProps` shows those of the weapon. Each
/// is built when it is first shown.
void AddReloadItems(SceneObject& hand)
{
    auto& props = hand.AddChild("Props");
    AddLazyRounds(props, SingleRounds);
    props.AddLazyChild("Speedloader", [](SceneObject& parent) { AddLazyRounds(parent, Speedloaders); });
    auto& magazines = hand.AddChild("Magazines");    // one for each weapon, with the weapon's name
    magazines.SetActive(false);                      // shown together with one of them
    for (const auto& weapon : Weapon::WeaponTable::Instance().Rows())
        magazines.AddLazyChild(weapon.m_WeaponName, [&weapon](SceneObject& magazine) { BuildMagazine(magazine, weapon); });
}

/// Adds the bars above the head: health, armor and the progress of a reload.
void BuildBars(SceneObject& soldier, UnitTeam team)
{
    constexpr float canvasHeight = 2.28f, barLength = 0.88f;    // units
    auto& canvas = soldier.AddChild("Canvas");
    canvas.SetLocalPosition({0, canvasHeight});
    const auto addBar = [&](const char* name, float height, float thickness, Color tint) {
        auto& object = canvas.AddChild(name);
        object.SetLocalPosition({0, height});
        return object.Add<WorldBar>(Vec2{barLength, thickness}, tint);
    };
    const auto vfx = soldier.Get<HitVFX>();
    vfx->m_HPSlider = addBar("HP", 0.08f, 0.085f, HealthBarColor(team));
    vfx->m_OverHPSlider = addBar("OverHP", 0.18f, 0.05f, Color::Hex(0xffcf4a));    // hit points above the maximum
    vfx->m_ArmorSlider = addBar("Armor", 0, 0.05f, Color::Hex(0x69b7ff));
    for (const auto& bar : {vfx->m_HPSlider, vfx->m_OverHPSlider, vfx->m_ArmorSlider})
        DimWhileHealthy(*bar, team);
    const auto ui = soldier.Get<CharacterUI>();
    ui->m_Canvas = canvas;
    ui->m_ReloadProgress = addBar("Reload", -0.14f, 0.05f, Color::Hex(0xeef3f7));
}
}

/// Adds a vest, and as hidden children all hats, back items and chest items. `CosmeticController` shows those that the soldier wears.
void AddClothes(SceneObject& soldier, SceneObject& mesh)
{
    const auto cosmetics = soldier.Add<CosmeticController>();
    const auto addItems = [&](const char* joint, const char* name, Vec2 position, ItemKind kind) -> Ref<SceneObject> {
        auto& parent = mesh.FindBelow(joint)->AddChild(name);
        parent.SetLocalPosition(position);
        AddHiddenGear(parent, kind);
        return parent;
    };
    cosmetics->m_HeadCosmeticsParent = addItems("Head", "Hats", {}, ItemKind::Hat);
    cosmetics->m_BackCosmeticsParent = addItems("Torso", "BackGear", {-0.1f, 0.34f}, ItemKind::Back);
    cosmetics->m_ChestCosmeticsParent = addItems("Torso", "ChestGear", {0.02f, 0.3f}, ItemKind::Chest);
    auto& vest = mesh.FindBelow("Torso")->AddChild("Vest");
    vest.SetLocalPosition({0, 0.28f});
    vest.Add<Sprite>(Drawing("gear/vest"), DrawOrder::Bodies, Figure::Chest - 1);
}

/// Adds the places on the body where the figure carries a rifle or a pistol while another weapon is in its hands.
CarryPoints AddCarryPoints(SceneObject& mesh)
{
    const auto addPoint = [&](const char* name, Vec2 position, float degrees) -> Ref<SceneObject> {
        auto& point = mesh.FindBelow("Torso")->AddChild(name);
        point.SetLocalPose(position, Turn{degrees});
        return point;
    };
    const CarryPoints points{
        .Rifle = addPoint("RifleHolder", {-0.2f, 0.42f}, -55),
        .Pistol = addPoint("PistolHolder", {-0.1f, 0.02f}, -80),
    };
    // The holster is drawn in front of the pistol.
    points.Pistol->AddChild("Holster").Add<Sprite>(Drawing("gear/holster"), DrawOrder::Bodies, Figure::Weapon + 1);
    return points;
}

Ref<Sprite> AddShield(SceneObject& mesh)
{
    constexpr float rotation = -105;    // degrees; makes the shield upright while the arm holds it in front of the chest
    // A child of the arm, not of the hand, because the rotation of the hand depends on the last weapon that it held.
    auto& shield = mesh.FindBelow("LowerArmL")->AddChild("BallisticShield");
    shield.SetLocalPose({0, -Figure::LowerArm}, Turn{rotation});
    return shield.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::Weapon - 1);    // behind the weapon
}

void BuildSoldier(SceneObject& soldier, HumanoidBaseController& brain, UnitTeam team, std::string_view layer, Color tint)
{
    soldier.SetLayer(Layers::Index(layer));
    soldier.Add<SortingGroup>();
    soldier.Add<AudioSource>();
    const auto body = soldier.Add<Body>();
    body->SetMass(1);
    body->SetFixedRotation(true);
    soldier.Add<BoxCollider>(Vec2{0.5f, 1.8f}, Vec2{0, 0.9f}, ColliderKind::Figure)->m_Friction = 0;

    auto& mesh = soldier.AddChild("Body").AddChild("Mesh");    // "Body" is mirrored when the soldier faces left
    Figure::Build(mesh, tint);
    if (team == UnitTeam::Enemy) {
        for (const auto& limb : mesh.AllInChildren<Limb>())
            limb->SetRimTint(EnemyOutline);
    }
    mesh.Add<Animator>("humanoid");
    for (const auto& box : LimbBoxes)
        mesh.FindBelow(box.Joint)->Add<BoxCollider>(box.Size, box.Offset, ColliderKind::Limb);
    mesh.FindBelow("Head")->Add<CircleCollider>(0.2f, Vec2{}, ColliderKind::Limb);

    auto& corpse = soldier.AddChild("Corpse");
    corpse.SetLayer(Layers::Index("Debris"));
    const auto corpseCollider = corpse.Add<BoxCollider>(Vec2{1.6f, 0.2f}, Vec2{0, 0.1f});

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

    AddClothes(soldier, mesh);

    brain.m_UnitTeam = team;
    brain.m_MeshRoot = mesh;
    brain.m_ExplosionPoint = mesh.FindBelow("Torso");
    brain.m_WeaponHolder = mesh.FindBelow("WeaponHolder");
    brain.m_ShootPoint = mesh.FindBelow("Muzzle");
    brain.m_DeadCollider = corpseCollider;
    auto& leftHand = *mesh.FindBelow("HandL");
    auto& rightHand = *mesh.FindBelow("HandR");
    AddReloadItems(leftHand);
    AddReloadItems(rightHand);
    brain.m_LeftHandReloadItemsTransform = leftHand.Child("Props");
    brain.m_RightHandReloadItemsTransform = rightHand.Child("Props");
    brain.m_LeftHandReloadItemsMags = leftHand.Child("Magazines");
    brain.m_RightHandReloadItemsMags = rightHand.Child("Magazines");
    // The fields are: limb, limb that is torn off instead, pool of the piece that flies away, pool of the stump.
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
