#pragma once

#include <string>

namespace Korvane {
/// An item that a dead soldier or an opened crate may drop. A soldier can drop several items of his list, a crate drops one.
struct ItemDropInfo {
    std::string itemName;    // name of its pool in `InGamePoolManager`
    int chance = 0;          // percent
};
}
