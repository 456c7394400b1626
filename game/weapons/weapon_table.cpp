#include "game/weapons/weapon_table.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/core/sheet.h"
#include "game/kinds/items.h"

#include <unordered_set>

/// Two of these have numbers too high for `EnumValue`.
template <>
void Cell::Read(const std::string& cell, Korvane::Weapon::WeaponAnimationType& value)
{
    using enum Korvane::Weapon::WeaponAnimationType;
    const auto found = cell == "Zombie" ? Zombie : cell == "Vehicle" ? Vehicle : EnumValue<Korvane::Weapon::WeaponAnimationType>(cell);
    if (!found)
        throw NoSuch<Korvane::Weapon::WeaponAnimationType>(cell);
    value = *found;
}

namespace Korvane::Weapon {
namespace {
/// Calls `fill` with each column's name and the value that it holds.
template <class Fill>
void EachColumn(WeaponData& row, Fill fill)
{
#define COLUMN(name) fill(#name, row.name)
    COLUMN(m_WeaponName);
    COLUMN(m_WeaponType);
    COLUMN(m_WeaponFireType);
    COLUMN(m_WeaponHitDetectionType);
    COLUMN(m_Damage);
    COLUMN(m_DamageType);
    COLUMN(m_Pellets);
    COLUMN(m_FireRate);
    COLUMN(m_BurstFireCount);
    COLUMN(m_BurstFireRate);
    COLUMN(m_Accuracy);
    COLUMN(m_Range);
    COLUMN(m_PenetrationCount);
    COLUMN(m_PenetrationDamageFalloff);
    COLUMN(m_StoppingPower);
    COLUMN(m_ProjectileType);
    COLUMN(m_ProjectileLaunchPower);
    COLUMN(m_ExplosionRadius);
    COLUMN(m_BurningDamage);
    COLUMN(m_ConsumeAmmo);
    COLUMN(m_ClipSize);
    COLUMN(m_MaxAmmo);
    COLUMN(m_PickupAmmo);
    COLUMN(m_WeaponReloadType);
    COLUMN(m_ReloadTime);
    COLUMN(m_LoadedBulletsBeforePump);
    COLUMN(m_OverrideAmmoType);
    COLUMN(m_EmbeddedSubWeapon);
    COLUMN(m_Embedded);
    COLUMN(m_DestroyOnThrow);
    COLUMN(m_CanPickup);
    COLUMN(m_PickupDistance);
    COLUMN(m_WeaponAnimationType);
    COLUMN(m_CharacterWeaponReloadAnimationType);
    COLUMN(m_WeaponPumpType);
    COLUMN(m_PlayFireAnimation);
    COLUMN(m_WeaponFireAnimationSpeed);
    COLUMN(m_HasFireAnimation);
    COLUMN(m_HasLastFireAnimation);
    COLUMN(m_HasBoltAnimation);
    COLUMN(m_HideMagazineOnFire);
    COLUMN(m_IntegratedSuppressor);
    COLUMN(m_DisplayMuzzleflash);
    COLUMN(m_ContinuousFireWeapon);
    COLUMN(m_EjectingCaseOnFire);
    COLUMN(m_EjectingCaseOnPump);
    COLUMN(m_EjectingCaseOnReload);
    COLUMN(m_EjectingCases);
    COLUMN(m_EjectingCaseScale);
    COLUMN(m_EjectAmmoLinkers);
    COLUMN(m_OverrideCasingType);
    COLUMN(m_AmmoOutCasingType);
    COLUMN(m_ShakeCameraNearBy);
    COLUMN(m_ShakeDistance);
    COLUMN(m_ShakeAmount);
    COLUMN(m_PlayContinuousFireSound);
    COLUMN(m_FireSounds);
    COLUMN(m_SilencerFireSounds);
    COLUMN(m_EmptyFireSound);
    COLUMN(m_ReloadSounds);
    COLUMN(m_PumpSounds);
    COLUMN(m_AmmoOutSound);
    COLUMN(m_MagOutSound);
    COLUMN(m_MagInSound);
    COLUMN(m_BoltPulledSound);
    COLUMN(m_BoltForwardedSound);
    COLUMN(m_CylinderOpenSound);
    COLUMN(m_CylinderCloseSound);
    COLUMN(m_CylinderRotateSound);
#undef COLUMN
}

Sheet ReadSheet(const char* fileName, std::string_view text)
{
    Sheet sheet(fileName, text);
    std::unordered_set<std::string_view> known = {"Weapon", "Handling"};
    WeaponData any;
    EachColumn(any, [&](const char* name, const auto&) { known.insert(name); });
    for (const std::string& column : sheet.Columns()) {
        if (!known.contains(column))
            Log::Error(std::string(fileName) + ": no weapon has a " + column);
    }
    return sheet;
}

void Fill(const SheetRow& from, WeaponData& row)
{
    EachColumn(row, [&](const char* name, auto& value) { from.Fill(name, value); });
}
}

WeaponTable::WeaponTable(std::string_view weapons, std::string_view handling)
{
    const Sheet shared = ReadSheet("weapon_handling.csv", handling);
    std::unordered_map<std::string, WeaponData> byHandling;
    for (size_t i = 0; i < shared.RowCount(); ++i)
        Fill({shared, i}, byHandling[shared.Cell(i, 0)]);

    const Sheet own = ReadSheet("weapons.csv", weapons);
    std::unordered_set<std::string> names;
    for (size_t i = 0; i < own.RowCount(); ++i) {
        const SheetRow cells(own, i);
        const auto item = cells.Get<Equipment>("Weapon");
        if (item == Equipment::None)
            continue;    // that there is none of this name has been said
        if (!m_ByName.emplace(EnumName(item), m_Rows.size()).second) {
            cells.Report("Weapon", "this weapon has a row already");
            continue;
        }
        const auto way = cells.Get<std::string>("Handling");
        if (!byHandling.contains(way))
            cells.Report("Handling", "weapon_handling.csv has no row \"" + way + '"');
        WeaponData& row = m_Rows.emplace_back(byHandling[way]);
        row.m_EquipmentType = item;
        Fill(cells, row);
        row.m_HasCharacterReloadAnimation = row.m_CharacterWeaponReloadAnimationType != CharacterWeaponReloadAnimationType::None;
        if (row.m_ClipSize < 1) {
            cells.Report("m_ClipSize", "a clip holds at least one round");
            row.m_ClipSize = 1;
        }
        if (!names.insert(row.m_WeaponName).second)
            cells.Report("m_WeaponName", "another weapon has this name");
    }
}

const WeaponTable& WeaponTable::Instance()
{
    static const WeaponTable table(Assets::ReadText("weapons.csv").value_or(""), Assets::ReadText("weapon_handling.csv").value_or(""));
    return table;
}

const WeaponData& WeaponTable::Named(std::string_view item) const
{
    const auto found = m_ByName.find(std::string(item));
    if (found == m_ByName.end())
        throw Error("Not in weapons.csv: " + std::string(item));
    return m_Rows[found->second];
}
}
