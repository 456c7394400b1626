#pragma once

#include <span>

namespace Korvane {
struct ItemEntry;

/// What fills {0}, {1} and so on in an item's description, from the balance table.
std::span<const float> DescriptionNumbers(const ItemEntry& item);
}
