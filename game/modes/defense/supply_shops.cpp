#include "game/modes/defense/supply_shops.h"

#include "game/battle/display_effects.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/armor.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/kinds/items.h"
#include "game/modes/defense/wave_defense.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane::WaveDefenseShop {
using Weapon::WeaponBase;

namespace {
const auto& Texts() { return LanguageManager::Data().waveDefenseShop; }

void RemoveUnlessEndless(SceneObject& shop)
{
    if (GlobalData::GameLength != GameLength::Infinite)
        shop.Destroy();
}
}

std::string WaveDefenseAmmoShop::GetShopText() const { return GetOffer(Texts().ammo); }

std::string WaveDefenseAmmoShop::GetUnavailableReason() const
{
    const bool needsAmmo = std::ranges::any_of(PlayerController::Instance()->Weapons(), &WeaponBase::CanPickupAmmo);
    return needsAmmo ? "" : Texts().fullAmmo;
}

/// Fills the reserve ammo of the local player's weapons. This player's next purchase costs one point more.
void WaveDefenseAmmoShop::Deliver()
{
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    for (auto* weapon : PlayerController::Instance()->Weapons()) {
        if (!weapon->CanPickupAmmo())
            continue;
        weapon->m_CurrentAmmo = weapon->GetMaxAmmo();    // the reserve; the magazine stays as it is
        weapon->SyncAmmo();
    }
    SetCost(Cost() + 1);
}

std::string WaveDefenseHealShop::GetShopText() const { return GetOffer(Texts().heal); }

std::string WaveDefenseHealShop::GetUnavailableReason() const
{
    const auto& player = *PlayerController::Instance();
    const bool needsNothing = player.Health().IsFull() && player.Armor()->IsFull();
    return needsNothing ? Texts().fullHealthAndArmor : "";
}

/// Restores the full health and armor of the local player. This player's next purchase costs more.
void WaveDefenseHealShop::Deliver()
{
    constexpr int CostIncrease = 5;
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
    auto& player = *PlayerController::Instance();
    const int healer = player.ViewId();    // players heal themselves
    player.Health().Heal(healer, player.Health().MaxValue(), HealthHealType::ItemPickup);
    player.Armor()->Repair(healer, player.Armor()->MaxValue(), ArmorRepairType::ItemPickup);
    auto& effects = InGameUIManager::Instance().Effects();
    effects.ShowHealImpact();
    effects.ShowArmorRepairImpact();
    SetCost(Cost() + CostIncrease);
}

namespace {
using enum Equipment;

/// The price of the first upgrade in defense points. Each further upgrade of the same weapon costs this much more than the one before.
constexpr std::pair<Equipment, int> WeaponUpgradeCosts[] = {
    {Weapon_Glock17, 20},      {Weapon_M45A1, 30},        {Weapon_MP443, 50},      {Weapon_CZ75, 60},       {Weapon_DesertEagle, 125},
    {Weapon_PX4, 150},         {Weapon_MP412, 50},        {Weapon_ColtPython, 75}, {Weapon_M500, 300},      {Weapon_MP5, 100},
    {Weapon_Mac10, 120},       {Weapon_MP7, 150},         {Weapon_P90, 175},       {Weapon_PP2000, 225},    {Weapon_UMP45, 300},
    {Weapon_KrissVector, 400}, {Weapon_SuperShorty, 100}, {Weapon_Spas12, 125},    {Weapon_BenelliM4, 150}, {Weapon_USAS12, 300},
    {Weapon_AKS74U, 200},      {Weapon_MK18, 250},        {Weapon_AK47, 275},      {Weapon_Famas, 300},     {Weapon_HK416, 400},
    {Weapon_Mini14, 200},      {Weapon_RFB, 300},         {Weapon_SL8, 400},       {Weapon_M249, 175},      {Weapon_MG4, 200},
    {Weapon_Negev, 300},
};

/// Returns 0 if the weapon can't be upgraded.
int GetFirstUpgradeCost(const WeaponBase* weapon)
{
    const auto row = std::ranges::find(WeaponUpgradeCosts, weapon ? weapon->m_EquipmentType : None, &std::pair<Equipment, int>::first);
    return row == std::end(WeaponUpgradeCosts) ? 0 : row->second;
}
}

void WaveDefenseWeaponUpgradeShop::OnStart() { RemoveUnlessEndless(Object()); }

void WaveDefenseWeaponUpgradeShop::OnFrame()
{
    if (PlayerController::Instance())
        SetCost(GetCurrentCost());
    WaveDefenseShopBase::OnFrame();
}

/// Returns the price of the next upgrade for the weapon in the player's hand.
int WaveDefenseWeaponUpgradeShop::GetCurrentCost() const
{
    const auto* weapon = PlayerController::Instance()->CurrentWeapon();
    const auto upgrade = weapon ? m_Upgrades.find(weapon->ViewId()) : m_Upgrades.end();
    const int level = upgrade == m_Upgrades.end() ? 0 : upgrade->second.Level;
    return GetFirstUpgradeCost(weapon) * (level + 1);
}

std::string WaveDefenseWeaponUpgradeShop::GetUnavailableReason() const
{
    const bool canUpgrade = GetFirstUpgradeCost(PlayerController::Instance()->CurrentWeapon()) > 0;
    return canUpgrade ? "" : Texts().InvalidWeaponToUpgrade;
}

std::string WaveDefenseWeaponUpgradeShop::GetShopText() const
{
    const std::string unavailableReason = GetUnavailableReason();
    return unavailableReason.empty() ? GetOffer(Texts().UpgradeWeapon) : unavailableReason;
}

/// Raises the damage of the weapon in the local player's hand by one level. Changing it on this machine is enough, because this
/// machine sends the damage with each shot.
void WaveDefenseWeaponUpgradeShop::Deliver()
{
    constexpr float DamagePerLevel = 0.1f;    // share of the basic damage
    auto& weapon = *PlayerController::Instance()->CurrentWeapon();
    const auto [entry, isFirst] = m_Upgrades.try_emplace(weapon.ViewId());    // `isFirst`: the weapon had no entry yet
    auto& upgrade = entry->second;
    if (isFirst) {
        upgrade.BaseDamage = weapon.m_Damage;
        weapon.OnBeforeDestroy().Add(this, [this](WeaponBase& destroyed) { m_Upgrades.erase(destroyed.ViewId()); });
    }
    ++upgrade.Level;
    weapon.m_Damage = upgrade.BaseDamage * (1 + DamagePerLevel * static_cast<float>(upgrade.Level));
}

void WaveDefenseConstructionLevelIncreaseShop::OnStart() { RemoveUnlessEndless(Object()); }

void WaveDefenseConstructionLevelIncreaseShop::OnFrame()
{
    constexpr int InitialMaxLevel = 3, CostPerLevel = 500;
    const int purchases = WaveDefense::Instance().MaxConstructionLevel() - InitialMaxLevel;
    SetCost((purchases + 1) * CostPerLevel);
    SharedGoodsShop::OnFrame();
}

std::string WaveDefenseConstructionLevelIncreaseShop::GetShopText() const { return GetOffer(Texts().IncreaseConstructionMaxLevel); }
void WaveDefenseConstructionLevelIncreaseShop::Provide() { WaveDefense::Instance().RaiseMaxConstructionLevel(); }
}
