#pragma once

#include <string>

namespace Korvane {
/// Something that may come out of a dead soldier or a crate.
struct ItemDropInfo {
    std::string itemName;    // its pool: a pick-up or a weapon
    int chance = 0;          // percent
};
}
