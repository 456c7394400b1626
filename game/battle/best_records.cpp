// The local player's records in the profile: the highest damage of a hit and the highest health, each with the equipment of that moment.

#include "game/battle/in_game_manager.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
// Stored with each new damage record. When a profile is loaded, records of version 0 (from old versions of the game) are deleted. All
// others are kept, whatever their version.
constexpr int DamageRecordVersion = 2;
}

/// Stores the damage of a hit in the profile if it is the local player's highest so far.
void InGameManager::UpdateBestDamage(const Weapon::WeaponBase& weapon, float value)
{
    auto& best = PlayerDataManager::SavedData().Analytics.BestDamage;
    const bool isHealing = EquipmentHelper::IsHealingWeapon(weapon.m_EquipmentType);    // then `value` is no damage
    if (value <= best.Value || isHealing)
        return;
    const auto& perk = PlayerDataManager::ActivePerk();
    best = {
        .SchemeVersion = DamageRecordVersion,
        .Value = value,
        .GameMode = GlobalData::GameMode,
        .Weapon = weapon.m_EquipmentType,
        .WeaponDamage = weapon.GetDamage(),
        .WeaponRange = weapon.GetRange(),
        .WeaponFireRate = weapon.GetFireRate(),    // seconds between two shots
        .WeaponPenetration = static_cast<float>(weapon.GetPenetrationCount()),
        .WeaponPenetrationDamageFallOff = weapon.GetPenetrationDamageFallOff(),
        .WeaponCurrentAmmoInClip = static_cast<float>(weapon.m_CurrentAmmoInClip),
        .WeaponCurrentAmmo = static_cast<float>(weapon.m_CurrentAmmo),    // the reserve
        .Perk = perk.perkType,
        .Level = perk.level,
        .Tier = perk.tier,
    };
}

/// Stores the local player's maximum health in the profile if it is the highest so far.
void InGameManager::UpdateBestVital(float value)
{
    auto& best = PlayerDataManager::SavedData().Analytics.BestVital;
    const auto& perk = PlayerDataManager::ActivePerk();
    if (value > best.Value)
        best = {value, GlobalData::GameMode, perk.perkType, perk.level, perk.tier};
}
}
