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

#include <algorithm>

namespace Korvane {
namespace {
struct SentryKind {
    Equipment Type;
    const char* Unit;
    float Damage, Health;
    float RedeployTime;    // seconds after its loss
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

constexpr float HandlingTime = 2;          // seconds to set it down or to take it back
constexpr float Reach = 1;                 // units
constexpr float IndicatorDistance = 15;    // from which its health is shown at the border
constexpr float RestedShare = 0.25f;       // of its health, won while it was carried
constexpr float AttackDistance = 15, PredelayTime = 0.5f;
constexpr int MostKilledAtOnce = 100;    // whatever a host says

void PlayPickup() { AudioManager::PlaySoundOneShot(Sound("PickupWeaponSound")); }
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
    Receive("RefuseSentryGun", &SentryGunAbility::RefuseSentryGun, From::Master);
    ReceiveOnMaster("TakeSentryGunFromMaster", &SentryGunAbility::TakeSentryGunFromMaster, From::Owner);
}

// On his own machine.

void SentryGunAbility::Use(const PlayerKit&)
{
    if (!m_SentryDeployed)
        DeploySentryGun();
    else if (Unit() && Get<PlayerController>()->GetDistance(Unit()->Object().Position()) <= Reach)
        TakeSentryGun();
}

void SentryGunAbility::DeploySentryGun()
{
    m_SentryDeployed = true;
    PlayPickup();
    LockSentry(HandlingTime);
    Send("CreateSentryGunFromMaster", To::Master, static_cast<int>(PlayerKit::Own().Loadout.DedicatedEquipment), m_SentryGunPreviousHP);
}

void SentryGunAbility::TakeSentryGun()
{
    if (!m_SentryDeployed || !Unit())
        return;
    m_SentryDeployed = false;
    m_SentryGunPreviousHP = Unit()->Health().Value();
    PlayPickup();
    LockSentry(HandlingTime);
    Send("TakeSentryGunFromMaster", To::Master, Unit()->ViewId());
    ForgetUnit();
}

void SentryGunAbility::LockSentry(float seconds) { Rest(seconds + seconds * PlayerKit::Own().OfPrivilege(PerkStat::SentryWait)); }

void SentryGunAbility::OnUnitDead(size_t)
{
    const auto& player = *Get<PlayerController>();
    if (const float health = player.m_Kit.OfPrivilege(PerkStat::SentryLeavesHealth); health > 0) {
        player.Health().Heal(ViewId(), health, HealthHealType::PrivilegePartnersInWar);
        if (player.Armor())
            player.Armor()->Repair(ViewId(), player.m_Kit.OfPrivilege(PerkStat::SentryLeavesArmor),
                                   ArmorRepairType::PrivilegePartnersInWar);
    }
    m_SentryDeployed = false;
    m_SentryGunPreviousHP = 0;
    const auto chosen = player.m_Kit.Loadout.DedicatedEquipment;
    const auto* kind = FindSentryKind(chosen);
    if (!kind)
        Log::Error("Invalid Sentry Gun Type: " + EnumName(chosen));
    LockSentry(kind ? kind->RedeployTime : SentryKinds[0].RedeployTime);
    InGameUIManager::Instance().Chat().DisplayQuickMessage("", Multiplayer::Chat::QuickMessageType::SentryGunDestroyed);
}

void SentryGunAbility::CountKills(int kills) { PlayerDataManager::SavedData().killedSentryGun += std::clamp(kills, 0, MostKilledAtOnce); }

/// At the border on its side, how the far one is.
void SentryGunAbility::OnFrame()
{
    if (!Get<PlayerController>()->m_Kit.Has(PerkType::Technician))
        return;
    const auto& display = InGameUIManager::Instance();
    const auto* sentry = m_SentryDeployed ? Unit() : nullptr;
    const bool isFar = sentry && Get<PlayerController>()->GetDistance(sentry->Object().Position()) > IndicatorDistance;
    const bool isRight = isFar && sentry->Object().Position().x > Object().Position().x;
    display.m_LeftSentryGunIndicator->SetActive(isFar && !isRight);
    display.m_RightSentryGunIndicator->SetActive(isRight);
    if (!isFar)
        return;
    const auto& slider = isRight ? display.m_RightSentryGunHPSlider : display.m_LeftSentryGunHPSlider;
    slider->SetMax(sentry->Health().MaxValue());
    slider->SetSilently(sentry->Health().Value());
}

// On the master.

void SentryGunAbility::CreateSentryGunFromMaster(int serializedSentryGunType, float previousHP)
{
    if (!TryStartSpawn(0))
        return;
    const auto type = static_cast<Equipment>(serializedSentryGunType);
    const auto* kind = FindSentryKind(type);
    if (!kind || Unit()) {
        Log::Error("Unknown Sentry Gun, or one too many: " + EnumName(type));
        SendTo(OwnerNumber(), "RefuseSentryGun");
        return;
    }
    const auto perk = PlayerPerk::Of(OwnerNumber());
    auto& sentry = *InGameUnitManager::Instance().SpawnAlly(kind->Unit, Object().Position()).Get<StationaryVehicleCharacterController>();
    const float health = kind->Health + PerkChange(perk, PerkStat::SentryHealth);
    sentry.Health().Initialize(&sentry, previousHP > 0 ? std::min(previousHP + RestedShare * health, health) : health, health);
    sentry.HitVFX().SetOriginalSpriteColor({1, 1, 1, 1});
    sentry.SetAttackDistance(AttackDistance);
    sentry.SetPredelayTimeToAttack(PredelayTime);
    sentry.m_AdjustWeaponHandlingByDifficulty = false;

    auto& weapon = sentry.GenerateEmbeddedWeapon();
    weapon.m_Damage = kind->Damage * (1 + PerkChange(perk, PerkStat::SentryDamage));
    weapon.m_Damage += weapon.m_Damage * TierChange(perk.tier, PerkStat::Damage);
    weapon.m_PenetrationCount = static_cast<int>(PerkChange(perk, PerkStat::SentryPenetration));
    weapon.ResetFireLock();
    Start(CoRepair(Ref<BaseCharacterController>(sentry), PerkChange(perk, PerkStat::SentryRepair)));
    SetUnit(0, sentry);
}

/// While it stands, whether its player does or not.
Routine SentryGunAbility::CoRepair(Ref<BaseCharacterController> sentry, float amount)
{
    const int viewID = sentry->ViewId();
    const auto stands = [&] { return sentry && sentry->ViewId() == viewID && sentry->Health().Alive(); };
    while (stands()) {
        if (!sentry->Health().FullHealth())
            sentry->Health().Heal(viewID, amount, HealthHealType::Regeneration);
        co_await Seconds(1);
    }
}

void SentryGunAbility::TakeSentryGunFromMaster(int sentryGunViewID)
{
    const auto identity = NetworkIdentity::Find(sentryGunViewID);
    const auto sentry = identity ? identity->Get<StationaryVehicleCharacterController>() : nullptr;
    if (!sentry || sentry.Get() != Unit())
        return;
    ForgetUnit();
    sentry->CurrentWeapon()->DestroyImmediate();
    std::erase(InGameUnitManager::Instance().SpawnedAllies(), sentry.Get());
    NetworkObjects::Destroy(sentry->Object());
}
}
