#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// Returns the character that begins at the byte `at`, and moves `at` to the next one. Invalid bytes are returned as U+FFFD.
char32_t NextCharacter(std::string_view text, size_t& at);
void AppendCharacter(std::string& text, char32_t character);

/// Returns a text in lower case, so that two texts can be compared without regard to case. Knows the Latin and Cyrillic letters of European
/// languages. The Turkish letters I, ı, İ and i all become i.
std::string FoldCase(std::string_view text);
/// Returns the beginning of a text, with at most `count` characters.
std::string_view FirstCharacters(std::string_view text, size_t count);
