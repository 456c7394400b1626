#include "game/player/sentry_gun_ability.h"

#include "engine/core/enum_name.h"
#include "engine/room/network_objects.h"
#include "game/ai/stationary_vehicle_character_controller.h"
#include "game/battle/display_chat.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/characters/armor.h"
#include "game/characters/hit_vfx.h"
#include "game/characters/player_perk.h"
#include "game/frame/audio_manager.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane {
namespace {
struct SentryKind {
    Equipment Type;
    const char* Template;    // also the name of the pool
    float Damage, Health;
    float RedeployTime;    // seconds after the destruction of this gun until the player can deploy the next one
};
constexpr SentryKind SentryKinds[] = {
    {Equipment::Weapon_SentryGun, "AllySentryGun", 10, 1000, 5},
    {Equipment::Weapon_HeavySentryGun, "AllyHeavySentryGun", 20, 1750, 10},
    {Equipment::Weapon_HMGSentryGun, "AllyHMGSentryGun", 15, 1250, 6},
};

const SentryKind* FindSentryKind(Equipment type)
{
    const auto* kind = std::ranges::find(SentryKinds, type, &SentryKind::Type);
    return kind == std::end(SentryKinds) ? nullptr : kind;
}

/// Returns how many seconds after the destruction of this sentry gun the player can deploy the next one.
float RedeployTimeOf(Equipment type)
{
    if (const auto* kind = FindSentryKind(type))
        return kind->RedeployTime;
    Log::Error("Invalid Sentry Gun Type: " + EnumName(type));
    return SentryKinds[0].RedeployTime;
}

constexpr float HandlingTime = 2;               // seconds of cooldown after the player has set the gun down or taken it back
constexpr float TakeBackDistance = 1;           // units
constexpr float IndicatorDistance = 15;         // units; if the gun is farther away, the border of the view shows its health
constexpr float RegainedHealthShare = 0.25f;    // the share of its maximum health that a gun gets back when it is set down again
constexpr float AttackDistance = 15;            // units
constexpr float PredelayTime = 0.5f;            // seconds for which an opponent must be in range before the first shot
constexpr int MaxKillsPerCall = 100;            // the master's machine could send any number of kills; more than this aren't counted

/// Returns the health with which a sentry gun is set down. `previousHP`: its health when it was taken back, or 0 for a new one.
float GetStartingHealth(float previousHP, float maxHealth)
{
    const bool wasTakenBack = previousHP > 0;
    if (!wasTakenBack)
        return maxHealth;
    // While the player carries the gun, it regains a part of its health.
    return std::min(previousHP + RegainedHealthShare * maxHealth, maxHealth);
}

/// Gives the sentry gun its weapon, with the bonuses of the player's perk. `damage`: the damage without them.
void ArmSentry(StationaryVehicleCharacterController& sentry, float damage, const PlayerPerk& perk)
{
    sentry.SetAttackDistance(AttackDistance);
    sentry.SetPredelayTimeToAttack(PredelayTime);
    sentry.m_AdjustWeaponHandlingByDifficulty = false;
    auto& weapon = sentry.GenerateEmbeddedWeapon();
    weapon.m_Damage = damage * (1 + PerkChange(perk, PerkStat::SentryDamage));
    weapon.m_Damage += weapon.m_Damage * TierChange(perk.tier, PerkStat::Damage);
    const float piercedTargets = PerkChange(perk, PerkStat::SentryPenetration);    // by each bullet, without the target that stops it
    weapon.m_PenetrationCount = static_cast<int>(piercedTargets);
    weapon.ResetFireLock();    // so that it can fire immediately
}

void PlayPickupSound() { AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound")); }
}

SentryGunAbility::SentryGunAbility()
    : SupportUnits(PerkType::Technician, {{{"SetCreatedSentryGunOwner", "HandleSentryDestroyToOwner"}, {}}})
{
}

void SentryGunAbility::OnCreate()
{
    SupportUnits::OnCreate();
    ReceiveOnMaster("CreateSentryGunFromMaster", &SentryGunAbility::CreateSentryGunFromMaster, From::Owner);
    Receive("CountKills", &SentryGunAbility::CountKills, From::Master);
    Receive("RefuseSentryGun", &SentryGunAbility::HandleRefusal, From::Master);
    ReceiveOnMaster("TakeSentryGunFromMaster", &SentryGunAbility::TakeSentryGunFromMaster, From::Owner);
}

/// Sets the sentry gun down, or takes it back if the player stands beside it. Runs on the player's machine.
void SentryGunAbility::Use(const PlayerKit&)
{
    if (!m_SentryDeployed) {
        DeploySentryGun();
        return;
    }
    const bool isNear = Unit() && Get<PlayerController>()->GetDistance(Unit()->Object().Position()) <= TakeBackDistance;
    if (isNear)
        TakeSentryGun();
}

void SentryGunAbility::DeploySentryGun()
{
    m_SentryDeployed = true;    // before the master has answered, so that the next press doesn't request a second gun
    PlayPickupSound();
    LockSentry(HandlingTime);
    const auto type = static_cast<int>(PlayerKit::OfLocalPlayer().Loadout.DedicatedEquipment);
    Send("CreateSentryGunFromMaster", To::Master, type, m_SentryGunPreviousHP);
}

/// Takes the sentry gun back from any distance, and remembers its health for the next time that it is set down.
void SentryGunAbility::TakeSentryGun()
{
    if (!m_SentryDeployed || !Unit())
        return;
    m_SentryDeployed = false;
    m_SentryGunPreviousHP = Unit()->Health().Value();
    PlayPickupSound();
    LockSentry(HandlingTime);
    Send("TakeSentryGunFromMaster", To::Master, Unit()->ViewId());    // the master removes the gun
    ForgetUnit();
}

/// Prevents the player from setting the gun down or taking it back for this time.
void SentryGunAbility::LockSentry(float seconds)
{
    const float changeShare = PlayerKit::OfLocalPlayer().PrivilegeBonus(PerkStat::SentryCooldown);
    StartCooldown(seconds + seconds * changeShare);
}

/// On the player's machine: handles the destruction of the sentry gun. A privilege of the perk gives the player health and armor for it.
void SentryGunAbility::OnUnitDead(size_t /*slot*/)
{
    const auto& player = *Get<PlayerController>();
    const float health = player.m_Kit.PrivilegeBonus(PerkStat::HealthOnSentryLoss);
    if (health > 0) {
        player.Health().Heal(ViewId(), health, HealthHealType::PrivilegePartnersInWar);
        if (player.Armor())
            player.Armor()->Repair(ViewId(), player.m_Kit.PrivilegeBonus(PerkStat::ArmorOnSentryLoss),
                                   ArmorRepairType::PrivilegePartnersInWar);
    }
    m_SentryDeployed = false;
    m_SentryGunPreviousHP = 0;    // the next sentry gun starts with full health
    const auto chosenType = player.m_Kit.Loadout.DedicatedEquipment;
    LockSentry(RedeployTimeOf(chosenType));
    InGameUIManager::Instance().Chat().DisplayQuickMessage(DisplayChat::NoSender, Multiplayer::Chat::QuickMessageType::SentryGunDestroyed);
}

/// Adds the kills of the sentry gun to the player's profile.
void SentryGunAbility::CountKills(int kills) { PlayerDataManager::SavedData().killedSentryGun += std::clamp(kills, 0, MaxKillsPerCall); }

/// On the player's machine: shows the health of a distant sentry gun at the border of the view, on the side where it stands.
void SentryGunAbility::OnFrame()
{
    const bool isLocalTechnician = Get<PlayerController>()->m_Kit.Has(PerkType::Technician);    // the kits of other players are empty
    if (!isLocalTechnician)
        return;
    const auto& ui = InGameUIManager::Instance();
    const auto* sentry = m_SentryDeployed ? Unit() : nullptr;
    const bool isFar = sentry && Get<PlayerController>()->GetDistance(sentry->Object().Position()) > IndicatorDistance;
    const bool isRight = isFar && sentry->Object().Position().x > Object().Position().x;
    const bool isLeft = isFar && !isRight;
    ui.m_LeftSentryGunIndicator->SetActive(isLeft);
    ui.m_RightSentryGunIndicator->SetActive(isRight);
    if (!isFar)
        return;
    const auto& slider = isRight ? ui.m_RightSentryGunHPSlider : ui.m_LeftSentryGunHPSlider;
    slider->SetMax(sentry->Health().MaxValue());
    slider->SetSilently(sentry->Health().Value());
}

/// Creates a sentry gun at the player's position. Runs on the master, at the request of the player's machine. `previousHP`: the gun's
/// health when it was taken back, or 0 for a new one.
void SentryGunAbility::CreateSentryGunFromMaster(int serializedSentryGunType, float previousHP)
{
    constexpr size_t slot = 0;       // the player has only one sentry gun
    if (!TryPassSpawnLimit(slot))    // the cooldown is longer, so only a manipulated machine asks so often, and gets no answer
        return;
    const auto type = static_cast<Equipment>(serializedSentryGunType);
    const auto* kind = FindSentryKind(type);
    const bool hasSentryGun = Unit() != nullptr;
    if (!kind || hasSentryGun) {
        Log::Error("Unknown Sentry Gun, or the player already has one: " + EnumName(type));
        SendTo(OwnerNumber(), "RefuseSentryGun");    // so that the player can try again
        return;
    }
    const auto perk = PlayerPerk::Of(OwnerNumber());
    auto& sentry =
        *InGameUnitManager::Instance().SpawnAlly(kind->Template, Object().Position()).Get<StationaryVehicleCharacterController>();
    const float maxHealth = kind->Health + PerkChange(perk, PerkStat::SentryHealth);
    sentry.Health().Initialize(&sentry, GetStartingHealth(previousHP, maxHealth), maxHealth);
    constexpr Color untinted{1, 1, 1, 1};    // the object comes from a pool and may have had a tint before
    sentry.HitVFX().SetOriginalSpriteColor(untinted);
    ArmSentry(sentry, kind->Damage, perk);
    Start(CoRepair(Ref<BaseCharacterController>(sentry), PerkChange(perk, PerkStat::SentryRepair)));
    SetUnit(slot, sentry);
}

/// Adds `amount` hit points once a second as long as the sentry gun exists, even if its player is dead. Runs on the master.
Routine SentryGunAbility::CoRepair(Ref<BaseCharacterController> sentry, float amount)
{
    const int viewID = sentry->ViewId();    // if another sentry gun reuses the object, it gets another id
    const auto isAlive = [&] { return sentry && sentry->ViewId() == viewID && sentry->Health().Alive(); };
    while (isAlive()) {
        if (!sentry->Health().IsFull())
            sentry->Health().Heal(viewID, amount, HealthHealType::Regeneration);
        co_await Seconds(1);
    }
}

/// Removes the sentry gun that the player takes back. Runs on the master, at the request of the player's machine.
void SentryGunAbility::TakeSentryGunFromMaster(int sentryGunViewID)
{
    const auto identity = NetworkIdentity::Find(sentryGunViewID);
    const auto sentry = identity ? identity->Get<StationaryVehicleCharacterController>() : nullptr;
    const bool isOfThisPlayer = sentry && sentry.Get() == Unit();
    if (!isOfThisPlayer)
        return;
    ForgetUnit();    // otherwise its end would count as a destruction
    sentry->CurrentWeapon()->DestroyImmediate();
    InGameUnitManager::Instance().Remove(sentry.Get());
    NetworkObjects::Destroy(sentry->Object());
}
}
