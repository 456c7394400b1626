#pragma once

#include "game/weapons/weapon_data.h"

#include <string_view>
#include <unordered_map>
#include <vector>

namespace Korvane::Weapon {
/// The data of all weapons. `content/weapons.csv` has a row for each weapon. Its column `Handling` names a row of
/// `content/weapon_handling.csv`, which contains the values that several similar weapons share.
class WeaponTable {
public:
    /// Takes the contents of both files. Logs mistakes: an invalid cell counts as empty, and a row whose weapon is unknown or
    /// already has a row is ignored.
    WeaponTable(std::string_view weapons, std::string_view handling);

    /// The table of the game, which is read from the files at the first call.
    static const WeaponTable& Instance();

    /// The data of all weapons, in the order of `weapons.csv`.
    const std::vector<WeaponData>& Rows() const { return m_Rows; }
    /// Returns the data of the item with this name, for example "Weapon_Glock17". Throws an `Error` if it has no row.
    const WeaponData& Named(std::string_view item) const;

private:
    std::vector<WeaponData> m_Rows;
    std::unordered_map<std::string, size_t> m_IndexByName;    // into `m_Rows`
};
}
