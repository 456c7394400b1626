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
constexpr Color Tint = Color::Hex(0xff821c), StaminaTint = Color::Hex(0xffcf4a), HaloTint = Color::Hex(0xfff1dc);
constexpr float AimDistance = 4.5f;      // units from the muzzle to the crosshair
constexpr float GrenadeScale = 0.42f;    // in his hand, of its picture in lists

void BuildLabels(SceneObject& o, PlayerController& player)
{
    const auto label = [](SceneObject& on, const char* name, float height, float size) {
        auto& object = on.AddChild(name);
        object.SetLocalPosition({0, height});
        return object.Add<WorldLabel>("", size);
    };
    auto& canvas = o.Child("Canvas");    // goes with his life
    player.m_WeaponName = label(canvas, "WeaponName", 0.54f, 0.24f);
    player.Get<CharacterUI>()->m_AmmoText = label(canvas, "Ammo", 0.32f, 0.17f);
    player.Get<CharacterUI>()->m_AmmoText->m_Sign = Drawing("icons/rounds");    // or they would pass for his health
    player.m_RespawningText = label(o, "Respawning", 1.2f, 0.32f);
    player.m_RespawningText->Object().Add<KeptClear>();                        // friends fall together
    player.m_RespawningText->Object().Add<SortingGroup>(DrawOrder::Labels);    // others stand over him
    auto& stamina = canvas.AddChild("Stamina");
    stamina.SetLocalPosition({0, -0.07f});
    const auto bar = stamina.Add<WorldBar>(Vec2{0.88f, 0.035f}, StaminaTint);
    bar->SetVisible(false);    // friends don't tell theirs
    player.Get<HitVFX>()->m_StaminaSlider = bar;
}

void BuildCrosshair(SceneObject& muzzle, PlayerController& player)
{
    auto& crosshair = muzzle.AddChild("Crosshair");
    crosshair.SetLocalPosition({AimDistance, 0});
    crosshair.AddChild("Cross").Add<Sprite>(Drawing("effects/crosshair"), DrawOrder::Labels);
    player.m_Crosshair = crosshair.Add<Animator>("crosshair");
}

/// Before his chest, wherever he turns.
void BuildTakeDown(SceneObject& turning)
{
    auto& reach = turning.AddChild("TakeDownReach");
    reach.SetLayer(Layers::Index("Reach"));
    reach.Add<BoxCollider>(Vec2{1.2f, 1.6f}, Vec2{0.6f, 0.9f}, ColliderKind::Trigger);
    auto& victim = reach.AddChild("TakeDownPosition");
    victim.SetLocalPosition({0.78f, 0});    // his neck lies in the bent arm
    reach.Add<TakeDown>()->m_TakeDownPosition = victim;
}

/// Both are painted, and one of them is seen, when he has the perk for it.
void BuildShields(SceneObject& mesh, PlayerController& player)
{
    player.m_BallisticShield = AddShield(mesh)->Object();
    auto& slung = mesh.FindBelow("Torso")->AddChild("SlungShield");
    slung.SetLocalPosition({-0.16f, 0.26f});
    slung.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::Back);
    player.m_HolsteredBallisticShield = slung;
    for (const auto& shield : {player.m_BallisticShield, player.m_HolsteredBallisticShield})
        shield->SetActive(false);
}

/// What each perk can do; only that of his own is ever used.
void AddPerkAbilities(SceneObject& player)
{
    for (const auto* supplies : {&Medkits, &MedicBags, &AmmoBoxes})
        player.Add<DeployableSupplies>(*supplies);
    player.Add<SentryGunAbility>();
    player.Add<EscortingAllies>();
    player.Add<OffensiveGrenades>();
    player.Add<ShieldAbility>();
}

const Template Player("Player", [](SceneObject& o) {
    const auto player = o.Add<PlayerController>();
    BuildSoldier(o, *player, UnitTeam::Ally, "Player", Tint);
    o.Get<SortingGroup>()->m_Level = 5;                        // before soldiers
    o.Child("Canvas").Add<SortingGroup>(DrawOrder::Labels);    // his bars tell where he is behind a curtain
    o.Add<Agility>();
    o.Add<PlayerSupplies>();
    o.Add<Emotes>();
    o.Add<Interactor>();
    o.Add<Protections>();
    o.Add<Multiplayer::PositionExtrapolator>();
    o.Add<AutoHeal>();
    o.Add<AutoRepair>();
    AddPerkAbilities(o);

    auto& mesh = *player->m_MeshRoot;
    const auto holsters = AddHolsters(mesh);
    player->m_RifleHolder = holsters.Rifle;
    player->m_PistolHolder = holsters.Pistol;
    auto& grenade = mesh.FindBelow("HandL")->AddChild("Grenade");
    grenade.SetLocalScale(GrenadeScale);
    o.Get<PlayerSupplies>()->m_GrenadeSprite = grenade.Add<Sprite>(Drawing(), DrawOrder::Bodies, Figure::FarArm + 1);
    BuildShields(mesh, *player);
    BuildLabels(o, *player);
    BuildCrosshair(*player->m_ShootPoint, *player);
    BuildTakeDown(*mesh.Parent());
    auto& halo = o.AddChild("Halo");    // shown to himself: friends and enemies may wear his colour
    halo.Add<Halo>(mesh.AllInChildren<Limb>(), HaloTint);
    halo.SetActive(false);
    auto& followed = o.AddChild("CameraFollowTarget");
    followed.SetLocalPosition({0, Battle::CameraHeight});
    followed.Add<LookAhead>();
});
}
}
