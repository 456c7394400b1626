#pragma once

#include <string>

namespace Korvane {
/// A whole number with the language's mark between its thousands.
std::string GroupedNumber(long long number);
}
