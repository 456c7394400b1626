#include "content/scenes/battle.h"
#include "content/templates/figure.h"
#include "content/templates/soldier.h"
#include "engine/drawing/halo.h"
#include "engine/drawing/sprite.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/scene/template.h"
#include "game/characters/armor.h"
#include "game/characters/character_ui.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/timed_recovery.h"
#include "game/online/position_extrapolator.h"
#include "game/player/agility.h"
#include "game/player/deployable_supplies.h"
#include "game/player/emotes.h"
#include "game/player/escorting_allies.h"
#include "game/player/interactor.h"
#include "game/player/look_ahead.h"
#include "game/player/offensive_grenades.h"
#include "game/player/player_controller.h"
#include "game/player/player_supplies.h"
#include "game/player/protections.h"
#include "game/player/sentry_gun_ability.h"
#include "game/player/shield_ability.h"
#include "game/player/take_down.h"

namespace Korvane {

namespace {
constexpr Color PlayerTint = Color::Hex(0xff821c);
constexpr Color StaminaTint = Color::Hex(0xffcf4a);
constexpr Color HaloTint = Color::Hex(0xfff1dc);
constexpr float AimDistance = 4.5f;      // units from the muzzle to the crosshair
constexpr float GrenadeScale = 0.42f;    // size of a grenade in the hand; 1 is its size as an icon

/// Adds the stamina bar, and the texts above the player's soldier.
void BuildLabels(SceneObject& soldier, PlayerController& player)
{
    const auto addLabel = [](SceneObject& parent, const char* name, float height, float size) {
        auto& label = parent.AddChild(name);
        label.SetLocalPosition({0, height});
        return label.Add<WorldLabel>("", size);
    };
    auto& canvas = soldier.Child("Canvas");    // hidden while the player is dead
    player.m_WeaponName = addLabel(canvas, "WeaponName", 0.54f, 0.24f);
    const auto ammo = addLabel(canvas, "Ammo", 0.32f, 0.17f);
    ammo->m_Icon = Drawing("icons/rounds");
    player.Get<CharacterUI>()->m_AmmoText = ammo;
    player.m_RespawningText = addLabel(soldier, "Respawning", 1.2f, 0.32f);    // shown while the player is dead
    player.m_RespawningText->Object().Add<StackedLabel>();                     // moves up where it would cover another label
    player.m_RespawningText->Object().Add<SortingGroup>(DrawOrder::Labels);    // in front of the characters who stand there
    auto& stamina = canvas.AddChild("Stamina");
    stamina.SetLocalPosition({0, -0.07f});
    const auto bar = stamina.Add<WorldBar>(Vec2{0.88f, 0.035f}, StaminaTint);
    bar->SetVisible(false);    // only the local player's bar is ever shown
    player.Get<HitVFX>()->m_StaminaSlider = bar;
}

void BuildCrosshair(SceneObject& muzzle, PlayerController& player)
{
    auto& crosshair = muzzle.AddChild("Crosshair");
    crosshair.SetLocalPosition({AimDistance, 0});
    crosshair.AddChild("Cross").Add<Sprite>(Drawing("effects/crosshair"), DrawOrder::Labels);
    player.m_Crosshair = crosshair.Add<Animator>("crosshair");
}

/// Adds the area in front of the player's chest in which enemies can be taken down. `body` is the object that turns with the player.
void BuildTakeDown(SceneObject& body)
{
    auto& reach = body.AddChild("TakeDownReach");
    reach.SetLayer(Layers::Index("Reach"));
    constexpr Vec2 size{1.2f, 1.6f}, center{0.6f, 0.9f};
    reach.Add<BoxCollider>(size, center, ColliderKind::Trigger);
    auto& victimPosition = reach.AddChild("TakeDownPosition");
    victimPosition.SetLocalPosition({0.78f, 0});    // puts the victim's neck into the player's bent arm
    reach.Add<TakeDown>()->m_TakeDownPosition = victimPosition;
}

/// Adds the ballistic shield in the player's hand and the one on the back. `ShieldAbility` shows one of them and sets the drawings of both.
void BuildShields(SceneObject& mesh, PlayerController& player)
{
    player.m_BallisticShield = AddShield(mesh)->Object();
    auto& shieldOnBack = mesh.FindBelow("Torso")->AddChild("SlungShield");
    shieldOnBack.SetLocalPosition({-0.16f, 0.26f});
    shieldOnBack.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::Back);
    player.m_HolsteredBallisticShield = shieldOnBack;
    for (const auto& shield : {player.m_BallisticShield, player.m_HolsteredBallisticShield})
        shield->SetActive(false);
}

/// Adds the abilities of all perks. The player can use only the ability of the equipped perk.
void AddPerkAbilities(SceneObject& player)
{
    for (const auto* supplies : {&Medkits, &MedicBags, &AmmoBoxes})
        player.Add<DeployableSupplies>(*supplies);
    player.Add<SentryGunAbility>();
    player.Add<EscortingAllies>();
    player.Add<OffensiveGrenades>();
    player.Add<ShieldAbility>();
}

const Template Player("Player", [](SceneObject& soldier) {
    const auto player = soldier.Add<PlayerController>();
    BuildSoldier(soldier, *player, UnitTeam::Ally, "Player", PlayerTint);
    soldier.Get<SortingGroup>()->m_Level = 5;                        // in front of all other soldiers
    soldier.Child("Canvas").Add<SortingGroup>(DrawOrder::Labels);    // the bars stay visible where high cover hides the player
    soldier.Add<Agility>();
    soldier.Add<PlayerSupplies>();
    soldier.Add<Emotes>();
    soldier.Add<Interactor>();
    soldier.Add<Protections>();
    soldier.Add<Multiplayer::PositionExtrapolator>();
    soldier.Add<AutoHeal>();
    soldier.Add<AutoRepair>();
    AddPerkAbilities(soldier);

    auto& mesh = *player->m_MeshRoot;
    const auto carryPoints = AddCarryPoints(mesh);
    player->m_RifleHolder = carryPoints.Rifle;
    player->m_PistolHolder = carryPoints.Pistol;
    auto& grenade = mesh.FindBelow("HandL")->AddChild("Grenade");
    grenade.SetLocalScale(GrenadeScale);
    soldier.Get<PlayerSupplies>()->m_GrenadeSprite = grenade.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::FarArm + 1);
    BuildShields(mesh, *player);
    BuildLabels(soldier, *player);
    BuildCrosshair(*player->m_ShootPoint, *player);
    BuildTakeDown(*mesh.Parent());
    auto& halo = soldier.AddChild("Halo");    // marks the local player, because other soldiers may have the same color
    halo.Add<Halo>(mesh.AllInChildren<Limb>(), HaloTint);
    halo.SetActive(false);
    auto& cameraTarget = soldier.AddChild("CameraFollowTarget");
    cameraTarget.SetLocalPosition({0, Battle::CameraHeight});
    cameraTarget.Add<LookAhead>();
});
}
}
