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

namespace Korvane::WaveDefenseShop {
using Weapon::WeaponBase;

namespace {
const auto& Texts() { return LanguageManager::Data().waveDefenseShop; }

std::array<WeaponBase*, 2> PlayersWeapons()
{
    const auto& player = *PlayerController::Instance();
    return {player.CurrentWeapon(), player.AltWeapon()};
}

bool IsShort(const WeaponBase* weapon) { return weapon && weapon->CanPickupAmmo(); }

/// A shop that only a match without end has.
bool RemoveFromLimitedMatch(SceneObject& shop)
{
    if (GlobalData::GameLength == GameLength::Infinite)
        return false;
    shop.Destroy();
    return true;
}
}

// Rounds.

std::string WaveDefenseAmmoShop::GetShopText() const { return GetOffer(Texts().ammo); }

std::string WaveDefenseAmmoShop::GetObjection() const { return std::ranges::any_of(PlayersWeapons(), IsShort) ? "" : Texts().fullAmmo; }

void WaveDefenseAmmoShop::Deliver()
{
    AudioManager::PlaySoundOneShot(Sound("PickupAmmoSound"));
    for (auto* weapon : PlayersWeapons()) {
        if (!IsShort(weapon))
            continue;
        weapon->m_CurrentAmmo = weapon->GetMaxAmmo();
        weapon->SyncAmmo();
    }
    SetCost(Cost() + 1);
}

// Health and armour.

std::string WaveDefenseHealShop::GetShopText() const { return GetOffer(Texts().heal); }

std::string WaveDefenseHealShop::GetObjection() const
{
    const auto& player = *PlayerController::Instance();
    return player.Health().FullHealth() && player.Armor()->Full() ? Texts().fullHealthAndArmor : "";
}

void WaveDefenseHealShop::Deliver()
{
    constexpr int IncreasingCostPerUse = 5;
    AudioManager::PlaySoundOneShot(Sound("PickupMedikitSound"));
    AudioManager::PlaySoundOneShot(Sound("PickupArmorSound"));
    auto& player = *PlayerController::Instance();
    player.Health().Heal(player.ViewId(), player.Health().MaxValue(), HealthHealType::ItemPickup);
    player.Armor()->Repair(player.ViewId(), player.Armor()->MaxValue(), ArmorRepairType::ItemPickup);
    auto& effects = InGameUIManager::Instance().Effects();
    effects.ShowHealImpact();
    effects.ShowArmorRepairImpact();
    SetCost(Cost() + IncreasingCostPerUse);
}

// A stronger weapon.

namespace {
using enum Equipment;

/// Defence points for the first level; each further one costs as much more.
constexpr std::pair<Equipment, int> WeaponUpgradeCosts[] = {
    {Weapon_Glock17, 20},      {Weapon_M45A1, 30},        {Weapon_MP443, 50},      {Weapon_CZ75, 60},       {Weapon_DesertEagle, 125},
    {Weapon_PX4, 150},         {Weapon_MP412, 50},        {Weapon_ColtPython, 75}, {Weapon_M500, 300},      {Weapon_MP5, 100},
    {Weapon_Mac10, 120},       {Weapon_MP7, 150},         {Weapon_P90, 175},       {Weapon_PP2000, 225},    {Weapon_UMP45, 300},
    {Weapon_KrissVector, 400}, {Weapon_SuperShorty, 100}, {Weapon_Spas12, 125},    {Weapon_BenelliM4, 150}, {Weapon_USAS12, 300},
    {Weapon_AKS74U, 200},      {Weapon_MK18, 250},        {Weapon_AK47, 275},      {Weapon_Famas, 300},     {Weapon_HK416, 400},
    {Weapon_Mini14, 200},      {Weapon_RFB, 300},         {Weapon_SL8, 400},       {Weapon_M249, 175},      {Weapon_MG4, 200},
    {Weapon_Negev, 300},
};

int FindUpgradeCost(const WeaponBase* weapon)
{
    const auto row = std::ranges::find(WeaponUpgradeCosts, weapon ? weapon->m_EquipmentType : None, &std::pair<Equipment, int>::first);
    return row == std::end(WeaponUpgradeCosts) ? 0 : row->second;
}
}

void WaveDefenseWeaponUpgradeShop::OnStart() { RemoveFromLimitedMatch(Object()); }

void WaveDefenseWeaponUpgradeShop::OnFrame()
{
    if (PlayerController::Instance())
        SetCost(GetCurrentCost());
    WaveDefenseShopBase::OnFrame();
}

int WaveDefenseWeaponUpgradeShop::GetCurrentCost() const
{
    const auto* weapon = PlayerController::Instance()->CurrentWeapon();
    const auto bought = weapon ? m_Upgrades.find(weapon->ViewId()) : m_Upgrades.end();
    return FindUpgradeCost(weapon) * (bought == m_Upgrades.end() ? 1 : bought->second.Level + 1);
}

std::string WaveDefenseWeaponUpgradeShop::GetObjection() const
{
    return FindUpgradeCost(PlayerController::Instance()->CurrentWeapon()) ? "" : Texts().InvalidWeaponToUpgrade;
}

std::string WaveDefenseWeaponUpgradeShop::GetShopText() const
{
    const std::string objection = GetObjection();
    return objection.empty() ? GetOffer(Texts().UpgradeWeapon) : objection;
}

void WaveDefenseWeaponUpgradeShop::Deliver()
{
    auto& weapon = *PlayerController::Instance()->CurrentWeapon();
    const auto [upgrade, isFirst] = m_Upgrades.try_emplace(weapon.ViewId());
    if (isFirst) {
        upgrade->second.BaseDamage = weapon.m_Damage;
        weapon.OnBeforeDestroy().Add(this, [this](WeaponBase& gone) { m_Upgrades.erase(gone.ViewId()); });    // its pool gives it out anew
    }
    weapon.m_Damage = upgrade->second.BaseDamage * (1 + 0.1f * static_cast<float>(++upgrade->second.Level));
}

// Better buildings.

void WaveDefenseConstructionLevelIncreaseShop::OnStart() { RemoveFromLimitedMatch(Object()); }

void WaveDefenseConstructionLevelIncreaseShop::OnFrame()
{
    constexpr int BasicCost = 500, FreeLevels = 2;
    SetCost((WaveDefense::Instance().MaxConstructionLevel() - FreeLevels) * BasicCost);
    SharedGoodsShop::OnFrame();
}

std::string WaveDefenseConstructionLevelIncreaseShop::GetShopText() const { return GetOffer(Texts().IncreaseConstructionMaxLevel); }
void WaveDefenseConstructionLevelIncreaseShop::Provide() { WaveDefense::Instance().RaiseMaxConstructionLevel(); }
}
