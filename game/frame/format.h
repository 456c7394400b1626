#pragma once

#include <string>
#include <string_view>

/// Cleans what players write before others see it.
namespace Korvane::Format {
/// Without control characters, picture letters and the like; letters, digits and usual marks of all languages stay.
std::string SanitizeInvalidCharacters(std::string_view text);
/// Without tags, and with single blanks.
std::string SanitizeRichText(std::string_view text);
/// Both, in this order.
std::string SanitizeText(std::string_view text);
}
