#pragma once

#include <string>

namespace Korvane {
/// An item that a dead soldier or an opened crate may drop.
struct ItemDropInfo {
    std::string itemName;    // name of its pool in `InGamePoolManager`
    int chance = 0;          // percent
};
}
