#include "game/frame/format.h"

#include "engine/core/utf8.h"

namespace Korvane {
namespace {
struct Range {
    char32_t First, Last;
};
// clang-format off
/// What may stand in a name, in order.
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
    // Latin with two marks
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
    const auto next = std::upper_bound(std::begin(Allowed), std::end(Allowed), letter,
                                       [](char32_t value, const Range& range) { return value < range.First; });
    return next != std::begin(Allowed) && letter <= std::prev(next)->Last;
}
}

namespace {
/// How many bytes the blank at this place takes; 0 if there is none.
size_t BlankAt(std::string_view text, size_t at)
{
    constexpr std::string_view Blanks = " \t\r\n\f\v", Wide = "\u3000";    // as wide as a Chinese letter
    if (at >= text.size())
        return 0;
    return Blanks.find(text[at]) != Blanks.npos ? 1 : text.substr(at).starts_with(Wide) ? Wide.size() : 0;
}

std::string Trimmed(std::string_view text)
{
    while (const size_t length = BlankAt(text, 0))
        text.remove_prefix(length);
    size_t end = 0;    // of the last letter
    for (size_t at = 0; at < text.size();) {
        const size_t length = BlankAt(text, at);
        at += std::max<size_t>(length, 1);
        if (length == 0)
            end = at;
    }
    return std::string(text.substr(0, end));
}

std::string WithSingleBlanks(std::string_view text)
{
    std::string joined;
    for (size_t at = 0; at < text.size();) {
        size_t count = 0, end = at;
        for (; const size_t length = BlankAt(text, end); end += length)
            ++count;
        if (count > 1) {
            joined += ' ';
            at = end;
        } else {
            joined += text[at++];
        }
    }
    return joined;
}
}

std::string Format::SanitizeInvalidCharacters(std::string_view text)
{
    std::string clean;
    for (size_t at = 0; at < text.size();) {
        const char32_t letter = NextCharacter(text, at);
        if (IsAllowed(letter))
            AppendCharacter(clean, letter);
    }
    return clean;
}

std::string Format::SanitizeRichText(std::string_view text)
{
    std::string clean;
    while (!text.empty()) {
        const size_t end = text.front() == '<' ? text.find('>') : text.npos;
        if (end != text.npos && end > 1) {    // a tag, with something in it
            text.remove_prefix(end + 1);
        } else {
            clean += text.front();
            text.remove_prefix(1);
        }
    }
    clean = Trimmed(clean);
    constexpr std::string_view Space = "&nbsp;";
    for (size_t at = clean.find(Space); at != clean.npos; at = clean.find(Space, at))
        clean.replace(at, Space.size(), " ");
    return WithSingleBlanks(clean);
}

std::string Format::SanitizeText(std::string_view text) { return SanitizeRichText(SanitizeInvalidCharacters(text)); }
}
