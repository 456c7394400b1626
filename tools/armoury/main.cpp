// Prints a table of all weapons in the shop, by category and price, then all weapons that are too weak or have a wrong price. Fails if
// there are any.

#include "tools/armoury/balance.h"

#include <cstdio>
#include <exception>
#include <iostream>

using namespace Korvane;

using Weapon::WeaponType;

namespace {
void PrintTable(std::span<const Balance::PricedWeapon> category)
{
    std::printf("%-40s%8s", "", "price");
    for (const Balance::Quality& quality : Balance::Qualities())
        std::printf("%10s", quality.Name);
    std::printf("\n");
    for (const Balance::PricedWeapon& weapon : category) {
        std::printf("%-40s%8d", EnumName(weapon.Row->m_EquipmentType).c_str(), weapon.Price);
        for (const Balance::Quality& quality : Balance::Qualities())
            std::printf("%10.2f", static_cast<double>(quality.Measure(*weapon.Row)));
        std::printf("\n");
    }
}
}

int main()
try {
    const auto& table = Weapon::WeaponTable::Instance();
    std::vector<std::string> faults;
    constexpr int lastCategory = static_cast<int>(WeaponType::FlameWeapon);    // the types with higher numbers aren't guns
    for (int number = 0; number <= lastCategory; ++number) {
        const auto category = Balance::SoldWeapons(table, static_cast<WeaponType>(number));
        if (category.empty())
            continue;
        std::printf("\n%s\n", EnumName(static_cast<WeaponType>(number)).c_str());
        PrintTable(category);
        for (std::string& fault : Balance::FindFaults(category))
            faults.push_back(std::move(fault));
    }
    std::printf("\n%zu wrong prices\n", faults.size());
    for (const std::string& fault : faults)
        std::printf("%s\n", fault.c_str());
    return faults.empty() ? 0 : 1;
} catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
}
