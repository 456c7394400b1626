#pragma once

#include <string>
#include <string_view>

/// Cleans texts that players write, such as their names, before other players see them.
namespace Korvane::Format {
/// Removes control characters, emoji, quotation marks and other symbols. Letters, digits and most punctuation stay, also in
/// scripts like Arabic or Chinese. `<` and `>` stay, too.
std::string SanitizeInvalidCharacters(std::string_view text);
/// Removes tags like `<b>`, and whitespace at both ends of the text. Several whitespace characters in a row become one space.
std::string SanitizeRichText(std::string_view text);
/// Calls `SanitizeInvalidCharacters`, then `SanitizeRichText`.
std::string SanitizeText(std::string_view text);
}
