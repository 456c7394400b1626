#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// The character at a place, which moves behind it. A broken byte reads as U+FFFD.
char32_t NextCharacter(std::string_view text, size_t& at);
void AppendCharacter(std::string& text, char32_t character);

/// For a search: in small letters, Latin or Cyrillic. Turkish pairs I with ı and İ with i, so all four are one letter here.
std::string ForSearch(std::string_view text);
/// As much of a text as so many characters take.
std::string_view FirstCharacters(std::string_view text, size_t count);
