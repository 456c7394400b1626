#pragma once

#include "game/weapons/weapon_data.h"

#include <string_view>
#include <unordered_map>
#include <vector>

namespace Korvane::Weapon {
/// All weapons, as designers write them: `content/weapons.csv` has a row for each, and names for it a row of
/// `content/weapon_handling.csv`, which holds what all weapons worked in the same way share.
class WeaponTable {
public:
    /// Takes the text of both files. A cell that can't be read is logged and counts as empty; a row without a weapon of
    /// its own is left out.
    WeaponTable(std::string_view weapons, std::string_view handling);

    /// The game's own table, read when it is first needed.
    static const WeaponTable& Instance();

    /// In the order of the file.
    const std::vector<WeaponData>& Rows() const { return m_Rows; }
    /// By the item's name: "Weapon_Glock17". What is no weapon is an error.
    const WeaponData& Named(std::string_view item) const;

private:
    std::vector<WeaponData> m_Rows;
    std::unordered_map<std::string, size_t> m_ByName;
};
}
