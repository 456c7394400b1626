#pragma once

#include <string>

namespace Korvane {
/// Returns the number with the separator of the player's language between groups of three digits, e.g. "1,234,567".
std::string GroupedNumber(long long number);
}
