#include "engine/core/utf8.h"

char32_t NextCharacter(std::string_view text, size_t& at)
{
    constexpr char32_t Broken = 0xfffd;
    const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned first = byte(at++);
    if (first < 0x80)
        return first;
    const int more = first >= 0xf0 && first < 0xf5 ? 3 : first >= 0xe0 ? 2 : first >= 0xc2 ? 1 : 0;
    if (more == 0 || first >= 0xf5)
        return Broken;
    char32_t character = first & (0x3fu >> more);
    for (int i = 0; i < more; ++i) {
        if (at >= text.size() || (byte(at) & 0xc0) != 0x80)
            return Broken;
        character = character << 6 | (byte(at++) & 0x3f);
    }
    constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000};    // what a letter of so many bytes may hold
    const bool isHalfPair = character >= 0xd800 && character < 0xe000;
    return character < Least[more] || character > 0x10ffff || isHalfPair ? Broken : character;
}

std::string_view FirstCharacters(std::string_view text, size_t count)
{
    size_t end = 0;
    for (size_t i = 0; i < count && end < text.size(); ++i)
        NextCharacter(text, end);
    return text.substr(0, end);
}

void AppendCharacter(std::string& text, char32_t character)
{
    const auto put = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) {
        put(character);
    } else if (character < 0x800) {
        put(0xc0 | character >> 6);
        put(0x80 | (character & 0x3f));
    } else if (character < 0x10000) {
        put(0xe0 | character >> 12);
        put(0x80 | (character >> 6 & 0x3f));
        put(0x80 | (character & 0x3f));
    } else {
        put(0xf0 | character >> 18);
        put(0x80 | (character >> 12 & 0x3f));
        put(0x80 | (character >> 6 & 0x3f));
        put(0x80 | (character & 0x3f));
    }
}

namespace {
char32_t SmallLetter(char32_t c)
{
    const auto isIn = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    if (isIn(U'İ', U'ı'))
        return U'i';
    if (isIn(U'A', U'Z') || (isIn(U'À', U'Þ') && c != U'×') || isIn(U'А', U'Я'))
        return c + 32;
    if (isIn(U'Ѐ', U'Џ'))
        return c + 80;
    // Here capital and small letters take turns.
    if (isIn(U'Ā', U'ķ') || isIn(U'Ŋ', U'ŷ'))
        return c | 1;
    if (isIn(U'Ĺ', U'ň') || isIn(U'Ź', U'ž'))
        return c + (c & 1);
    return c;
}
}

std::string ForSearch(std::string_view text)
{
    std::string small;
    for (size_t at = 0; at < text.size();)
        AppendCharacter(small, SmallLetter(NextCharacter(text, at)));
    return small;
}
