// The player's strongest hit and his greatest health, with what they were reached with. They stand in his profile.

#include "game/battle/in_game_manager.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
namespace {
constexpr int DamageScheme = 2;
}

void InGameManager::UpdateBestDamage(const Weapon::WeaponBase& weapon, float value)
{
    auto& best = PlayerDataManager::SavedData().Analytics.BestDamage;
    if (value <= best.Value || EquipmentHelper::IsHealingWeapon(weapon.m_EquipmentType))
        return;
    const auto& perk = PlayerDataManager::ActivePerk();
    best = {
        .SchemeVersion = DamageScheme,
        .Value = value,
        .GameMode = GlobalData::GameMode,
        .Weapon = weapon.m_EquipmentType,
        .WeaponDamage = weapon.GetDamage(),
        .WeaponRange = weapon.GetRange(),
        .WeaponFireRate = weapon.GetFireRate(),
        .WeaponPenetration = static_cast<float>(weapon.GetPenetrationCount()),
        .WeaponPenetrationDamageFallOff = weapon.GetPenetrationDamageFallOff(),
        .WeaponCurrentAmmoInClip = static_cast<float>(weapon.m_CurrentAmmoInClip),
        .WeaponCurrentAmmo = static_cast<float>(weapon.m_CurrentAmmo),
        .Perk = perk.perkType,
        .Level = perk.level,
        .Tier = perk.tier,
    };
}

void InGameManager::UpdateBestVital(float value)
{
    auto& best = PlayerDataManager::SavedData().Analytics.BestVital;
    const auto& perk = PlayerDataManager::ActivePerk();
    if (value > best.Value)
        best = {value, GlobalData::GameMode, perk.perkType, perk.level, perk.tier};
}
}
