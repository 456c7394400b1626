#include "game/weapons/weapon_table.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"
#include "engine/core/sheet.h"
#include "game/kinds/items.h"

#include <unordered_set>

/// Reads an animation type from a cell of a table. `EnumValue` only finds small numbers, so `Zombie` (500) and `Vehicle` (1000) are read
/// without it.
template <>
void Cell::Read(const std::string& cell, Korvane::Weapon::WeaponAnimationType& value)
{
    using Korvane::Weapon::WeaponAnimationType;
    if (cell == "Zombie") {
        value = WeaponAnimationType::Zombie;
    } else if (cell == "Vehicle") {
        value = WeaponAnimationType::Vehicle;
    } else {
        const auto found = EnumValue<WeaponAnimationType>(cell);
        if (!found)
            throw UnknownName<WeaponAnimationType>(cell);
        value = *found;
    }
}

namespace Korvane::Weapon {
namespace {
/// Calls `visit` with the name of each column and the member of `row` that it fills.
template <class Visit>
void ForEachColumn(WeaponData& row, Visit visit)
{
#define COLUMN(name) visit(#name, row.name)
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

/// Reads a table. Logs an error for each column that is neither a value of `WeaponData` nor called "Weapon" or "Handling".
Sheet ReadSheet(const char* fileName, std::string_view text)
{
    Sheet sheet(fileName, text);
    std::unordered_set<std::string_view> knownColumns = {"Weapon", "Handling"};
    WeaponData anyRow;    // only the names of its columns are needed
    ForEachColumn(anyRow, [&](const char* name, const auto&) { knownColumns.insert(name); });
    for (const std::string& column : sheet.Columns()) {
        if (!knownColumns.contains(column))
            Log::Error(std::string(fileName) + ": no weapon has a " + column);
    }
    return sheet;
}

/// Copies the values of a row to `weapon`. Where a cell is empty, the weapon keeps its value.
void FillFromRow(WeaponData& weapon, const SheetRow& row)
{
    ForEachColumn(weapon, [&](const char* name, auto& value) { row.ReadInto(name, value); });
}

/// Reads the row of a weapon in weapons.csv. Where a cell is empty, `weapon` keeps the value from weapon_handling.csv.
void ReadRow(WeaponData& weapon, const SheetRow& row)
{
    FillFromRow(weapon, row);
    weapon.m_HasCharacterReloadAnimation = weapon.m_CharacterWeaponReloadAnimationType != CharacterWeaponReloadAnimationType::None;
    if (weapon.m_ClipSize < 1) {
        row.Report("m_ClipSize", "a clip holds at least one round");
        weapon.m_ClipSize = 1;
    }
}

/// Returns the values that weapons with the same handling share, by the name in the first column of the table.
std::unordered_map<std::string, WeaponData> ReadSharedValues(std::string_view fileText)
{
    const Sheet sheet = ReadSheet("weapon_handling.csv", fileText);
    std::unordered_map<std::string, WeaponData> values;
    for (size_t i = 0; i < sheet.RowCount(); ++i)
        FillFromRow(values[sheet.Cell(i, 0)], {sheet, i});
    return values;
}
}

/// Reads both tables. Each weapon first gets the values of its row in `handling`, which several weapons can use. Then the values of its own
/// row in `weapons` replace them; empty cells replace nothing.
WeaponTable::WeaponTable(std::string_view weapons, std::string_view handling)
{
    auto sharedValues = ReadSharedValues(handling);
    const Sheet weaponSheet = ReadSheet("weapons.csv", weapons);
    std::unordered_set<std::string> weaponNames;
    for (size_t i = 0; i < weaponSheet.RowCount(); ++i) {
        const SheetRow row(weaponSheet, i);
        const auto item = row.Get<Equipment>("Weapon");
        if (item == Equipment::None)
            continue;    // unknown item; `Get` has logged it
        const bool hasRowAlready = !m_IndexByName.emplace(EnumName(item), m_Rows.size()).second;
        if (hasRowAlready) {
            row.Report("Weapon", "this weapon has a row already");
            continue;
        }
        const auto handlingName = row.Get<std::string>("Handling");
        if (!sharedValues.contains(handlingName))
            row.Report("Handling", "weapon_handling.csv has no row \"" + handlingName + '"');
        WeaponData& weapon = m_Rows.emplace_back(sharedValues[handlingName]);    // without such a row: the defaults of `WeaponData`
        weapon.m_EquipmentType = item;
        ReadRow(weapon, row);
        const bool isNewName = weaponNames.insert(weapon.m_WeaponName).second;
        if (!isNewName)
            row.Report("m_WeaponName", "another weapon has this name");
    }
}

const WeaponTable& WeaponTable::Instance()
{
    static const WeaponTable table(Assets::ReadText("weapons.csv").value_or(""), Assets::ReadText("weapon_handling.csv").value_or(""));
    return table;
}

const WeaponData& WeaponTable::Named(std::string_view item) const
{
    const auto found = m_IndexByName.find(std::string(item));
    if (found == m_IndexByName.end())
        throw Error("Not in weapons.csv: " + std::string(item));
    return m_Rows[found->second];
}
}
