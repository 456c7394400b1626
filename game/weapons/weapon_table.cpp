#include "game/weapons/weapon_table.h"

#include "engine/core/assets.h"
#include "engine/core/cell.h"
#include "engine/core/sheet.h"

#include <unordered_set>

namespace Korvane::Weapon {
namespace {
using Cell::Read;
void Read(const std::string& cell, Sound& value) { value = Sound(cell); }

/// Two of these have numbers too high for `EnumValue`.
void Read(const std::string& cell, WeaponAnimationType& value)
{
    if (cell == "Zombie")
        value = WeaponAnimationType::Zombie;
    else if (cell == "Vehicle")
        value = WeaponAnimationType::Vehicle;
    else
        Cell::Read<WeaponAnimationType>(cell, value);
}

using Reader = std::function<void(WeaponData&, const std::string&)>;

const Reader* FindReader(const std::string& column)
{
#define FIELD(name) {#name, [](WeaponData& row, const std::string& cell) { Read(cell, row.name); }}
    static const std::unordered_map<std::string, Reader> readers = {
        {"Weapon", [](WeaponData& row, const std::string& cell) { Read(cell, row.m_EquipmentType); }},
        {"Handling", [](WeaponData&, const std::string&) {}},    // has been read before
        FIELD(m_WeaponName),
        FIELD(m_WeaponType),
        FIELD(m_WeaponFireType),
        FIELD(m_WeaponHitDetectionType),
        FIELD(m_Damage),
        FIELD(m_DamageType),
        FIELD(m_Pellets),
        FIELD(m_FireRate),
        FIELD(m_BurstFireCount),
        FIELD(m_BurstFireRate),
        FIELD(m_Accuracy),
        FIELD(m_Range),
        FIELD(m_PenetrationCount),
        FIELD(m_PenetrationDamageFalloff),
        FIELD(m_StoppingPower),
        FIELD(m_ProjectileType),
        FIELD(m_ProjectileLaunchPower),
        FIELD(m_ExplosionRadius),
        FIELD(m_BurningDamage),
        FIELD(m_ConsumeAmmo),
        FIELD(m_ClipSize),
        FIELD(m_MaxAmmo),
        FIELD(m_PickupAmmo),
        FIELD(m_WeaponReloadType),
        FIELD(m_ReloadTime),
        FIELD(m_LoadedBulletsBeforePump),
        FIELD(m_OverrideAmmoType),
        FIELD(m_EmbeddedSubWeapon),
        FIELD(m_Embedded),
        FIELD(m_DestroyOnThrow),
        FIELD(m_CanPickup),
        FIELD(m_PickupDistance),
        FIELD(m_WeaponAnimationType),
        FIELD(m_CharacterWeaponReloadAnimationType),
        FIELD(m_WeaponPumpType),
        FIELD(m_PlayFireAnimation),
        FIELD(m_WeaponFireAnimationSpeed),
        FIELD(m_HasFireAnimation),
        FIELD(m_HasLastFireAnimation),
        FIELD(m_HasBoltAnimation),
        FIELD(m_HideMagazineOnFire),
        FIELD(m_IntegratedSuppressor),
        FIELD(m_DisplayMuzzleflash),
        FIELD(m_ContinuousFireWeapon),
        FIELD(m_EjectingCaseOnFire),
        FIELD(m_EjectingCaseOnPump),
        FIELD(m_EjectingCaseOnReload),
        FIELD(m_EjectingCases),
        FIELD(m_EjectingCaseScale),
        FIELD(m_EjectAmmoLinkers),
        FIELD(m_OverrideCasingType),
        FIELD(m_AmmoOutCasingType),
        FIELD(m_ShakeCameraNearBy),
        FIELD(m_ShakeDistance),
        FIELD(m_ShakeAmount),
        FIELD(m_PlayContinousFireSound),
        FIELD(m_FireSounds),
        FIELD(m_SilencerFireSounds),
        FIELD(m_EmptyFireSound),
        FIELD(m_ReloadSounds),
        FIELD(m_PumpSounds),
        FIELD(m_AmmoOutSound),
        FIELD(m_MagOutSound),
        FIELD(m_MagInSound),
        FIELD(m_BoltPulledSound),
        FIELD(m_BoltForwardedSound),
        FIELD(m_CylinderOpenSound),
        FIELD(m_CylinderCloseSound),
        FIELD(m_CylinderRotateSound),
    };
#undef FIELD
    const auto found = readers.find(column);
    return found == readers.end() ? nullptr : &found->second;
}

/// One of the two files, whose cells it writes into rows. It gathers what is wrong with them.
class RowReader {
public:
    RowReader(const char* fileName, std::string_view text, std::string& mistakes)
        : m_Sheet(fileName, text), m_Mistakes(mistakes)
    {
        for (const std::string& column : m_Sheet.Columns()) {
            m_Readers.push_back(FindReader(column));
            if (!m_Readers.back())
                m_Mistakes += std::string(fileName) + ": no weapon has a " + column + '\n';
        }
    }

    size_t RowCount() const { return m_Sheet.RowCount(); }
    /// The first cell, which names the row.
    const std::string& Name(size_t row) const { return m_Sheet.Cell(row, 0); }
    const std::string& Cell(size_t row, std::string_view column) const { return m_Sheet.Cell(row, Find(column)); }

    void Read(size_t row, WeaponData& into)
    {
        for (size_t column = 0; column < m_Readers.size(); ++column) {
            const std::string& cell = m_Sheet.Cell(row, column);
            if (cell.empty() || !m_Readers[column])
                continue;
            try {
                (*m_Readers[column])(into, cell);
            } catch (const Error& error) {
                Note(row, column, error.what());
            }
        }
    }
    void Note(size_t row, std::string_view column, std::string_view what) { Note(row, Find(column), what); }

private:
    size_t Find(std::string_view column) const
    {
        return static_cast<size_t>(std::ranges::find(m_Sheet.Columns(), column) - m_Sheet.Columns().begin());
    }
    void Note(size_t row, size_t column, std::string_view what)
    {
        m_Mistakes += m_Sheet.Mistake(row, column, what).what();
        m_Mistakes += '\n';
    }

    Sheet m_Sheet;
    std::string& m_Mistakes;
    std::vector<const Reader*> m_Readers;
};
}

WeaponTable::WeaponTable(std::string_view weapons, std::string_view handling)
{
    std::string mistakes;
    RowReader shared("weapon_handling.csv", handling, mistakes);
    std::unordered_map<std::string, WeaponData> byHandling;
    for (size_t i = 0; i < shared.RowCount(); ++i)
        shared.Read(i, byHandling[shared.Name(i)]);

    RowReader own("weapons.csv", weapons, mistakes);
    std::unordered_set<std::string> names;
    for (size_t i = 0; i < own.RowCount(); ++i) {
        const auto begun = byHandling.find(own.Cell(i, "Handling"));
        if (begun == byHandling.end())
            own.Note(i, "Handling", "weapon_handling.csv has no row \"" + own.Cell(i, "Handling") + '"');
        WeaponData& row = m_Rows.emplace_back(begun == byHandling.end() ? WeaponData() : begun->second);
        own.Read(i, row);
        row.m_HasCharacterReloadAnimation =
            row.m_CharacterWeaponReloadAnimationType != CharacterWeaponReloadAnimationType::None;
        if (row.m_ClipSize < 1)
            own.Note(i, "m_ClipSize", "a clip holds at least one round");
        if (!m_ByName.emplace(own.Name(i), i).second)
            own.Note(i, "Weapon", "this weapon has a row already");
        if (!names.insert(row.m_WeaponName).second)
            own.Note(i, "m_WeaponName", "another weapon has this name");
    }
    if (!mistakes.empty())
        throw Error(mistakes);
}

const WeaponTable& WeaponTable::Instance()
{
    static const WeaponTable table(Assets::ReadText("weapons.csv").value_or(""),
                                   Assets::ReadText("weapon_handling.csv").value_or(""));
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
