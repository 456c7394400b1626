#pragma once

#include <vector>

namespace Korvane {
struct ItemEntry;

/// What fills {0}, {1} and so on in an item's description.
std::vector<float> DescriptionNumbers(const ItemEntry& item);
}
