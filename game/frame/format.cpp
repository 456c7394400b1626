#include "game/frame/format.h"

#include "engine/core/utf8.h"

namespace Korvane {
namespace {
struct Range {
    char32_t First, Last;
};
// clang-format off
/// The characters that players may use in names and messages.
constexpr Range Allowed[] = {
    {' ', '!'}, {'#', '&'}, {'(', ';'}, {'<', 'Z'}, {'^', '_'}, {'a', 'z'}, {'|', '|'},
    // Latin
    {0xC0, 0x17E}, {0x1A0, 0x1A1}, {0x1CD, 0x1D4}, {0x1DE, 0x1DF}, {0x1E2, 0x1E3}, {0x1E6, 0x1E9}, {0x1EE, 0x1EF},
    {0x1F4, 0x1F5}, {0x1FA, 0x1FF}, {0x218, 0x218}, {0x21A, 0x21B}, {0x226, 0x227}, {0x22A, 0x233}, {0x2BC, 0x2BC},
    {0x302, 0x304}, {0x308, 0x308}, {0x30A, 0x30A},
    {0x370, 0x3FF},                                     // Greek
    {0x404, 0x407}, {0x410, 0x44F}, {0x454, 0x457},     // Cyrillic
    {0x5D0, 0x5EA}, {0x600, 0x6FF},                     // Hebrew, Arabic
    {0x900, 0x97F}, {0xE00, 0xE7F},                     // Devanagari, Thai
    // Latin Extended Additional
    {0x1E0C, 0x1E0D}, {0x1E10, 0x1E13}, {0x1E24, 0x1E25}, {0x1E3C, 0x1E3D}, {0x1E44, 0x1E45}, {0x1E4A, 0x1E4B},
    {0x1E60, 0x1E63}, {0x1E6C, 0x1E6D}, {0x1E70, 0x1E71}, {0x1E80, 0x1E85}, {0x1E92, 0x1E93}, {0x1EB8, 0x1EB9},
    {0x1EBC, 0x1EBD}, {0x1ECA, 0x1ECD}, {0x1EE4, 0x1EE5}, {0x1EF2, 0x1EF3}, {0x1EF8, 0x1EF9},
    // Chinese, Japanese, Korean
    {0x3000, 0x303F}, {0x3041, 0x3094}, {0x30A1, 0x30F4}, {0x30FC, 0x30FC}, {0x3131, 0x3163}, {0x4E00, 0x9FA0},
    {0xAC00, 0xD7A3}, {0xFF10, 0xFF19}, {0xFF5F, 0xFF9F},
};
// clang-format on

bool IsAllowed(char32_t letter)
{
    return std::ranges::any_of(Allowed, [letter](const Range& range) { return letter >= range.First && letter <= range.Last; });
}

/// Returns the size in bytes of the whitespace character at `position`, or 0 if another character stands there.
size_t WhitespaceSizeAt(std::string_view text, size_t position)
{
    constexpr std::string_view AsciiWhitespace = " \t\r\n\f\v";
    constexpr std::string_view IdeographicSpace = "\u3000";
    if (position >= text.size())
        return 0;
    if (AsciiWhitespace.find(text[position]) != AsciiWhitespace.npos)
        return 1;
    return text.substr(position).starts_with(IdeographicSpace) ? IdeographicSpace.size() : 0;
}

std::string Trim(std::string_view text)
{
    while (WhitespaceSizeAt(text, 0) > 0)
        text.remove_prefix(WhitespaceSizeAt(text, 0));
    // Finds the end of the last character that isn't whitespace. Begins at the front, because a whitespace character can have several bytes
    // and is only recognized from its first one.
    size_t textEnd = 0;
    size_t position = 0;
    while (position < text.size()) {
        const size_t whitespaceSize = WhitespaceSizeAt(text, position);
        if (whitespaceSize > 0) {
            position += whitespaceSize;
        } else {
            ++position;
            textEnd = position;
        }
    }
    return std::string(text.substr(0, textEnd));
}

/// Replaces each run of two or more whitespace characters by one space. A single one stays as it is, even a line break.
std::string CollapseWhitespace(std::string_view text)
{
    std::string collapsed;
    size_t position = 0;
    while (position < text.size()) {
        int whitespaceCount = 0;
        size_t whitespaceEnd = position;
        while (WhitespaceSizeAt(text, whitespaceEnd) > 0) {
            whitespaceEnd += WhitespaceSizeAt(text, whitespaceEnd);
            ++whitespaceCount;
        }
        if (whitespaceCount > 1) {
            collapsed += ' ';
            position = whitespaceEnd;
        } else {
            collapsed += text[position];    // one byte; if the character has more, they follow in the next rounds
            ++position;
        }
    }
    return collapsed;
}

/// Removes tags like "<b>".
std::string RemoveTags(std::string_view text)
{
    std::string clean;
    while (!text.empty()) {
        const size_t tagEnd = text.front() == '<' ? text.find('>') : text.npos;
        const bool isTag = tagEnd != text.npos && tagEnd > 1;    // "<>" isn't a tag
        if (isTag) {
            text.remove_prefix(tagEnd + 1);
        } else {
            clean += text.front();
            text.remove_prefix(1);
        }
    }
    return clean;
}
}

/// Removes all characters that aren't in the list `Allowed`, such as control characters and emoji.
std::string Format::SanitizeInvalidCharacters(std::string_view text)
{
    std::string clean;
    size_t position = 0;
    while (position < text.size()) {
        const char32_t letter = NextCharacter(text, position);    // also moves `position` behind the letter
        if (IsAllowed(letter))
            AppendCharacter(clean, letter);
    }
    return clean;
}

/// Removes tags like "<b>" and then whitespace at both ends. After that, replaces each "&nbsp;" by a space, and several whitespace
/// characters in a row by one space.
std::string Format::SanitizeRichText(std::string_view text)
{
    std::string clean = Trim(RemoveTags(text));
    constexpr std::string_view SpaceEntity = "&nbsp;";
    for (size_t at = clean.find(SpaceEntity); at != clean.npos; at = clean.find(SpaceEntity, at))
        clean.replace(at, SpaceEntity.size(), " ");
    return CollapseWhitespace(clean);
}

std::string Format::SanitizeText(std::string_view text) { return SanitizeRichText(SanitizeInvalidCharacters(text)); }
}
