#pragma once

#include <string>

/// A whole number with commas between its thousands.
std::string GroupedNumber(long long number);
