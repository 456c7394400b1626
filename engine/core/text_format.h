#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Fills the places of a text: "{0} of {1}". Doubled braces become single ones. An unfilled place is an error.
std::string FormatText(std::string_view text, const std::vector<std::string>& arguments);

/// At most seven digits, without trailing zeros: 0.1f * 100 is "10".
std::string NumberText(float number);
