#include "engine/core/utf8.h"

namespace {
/// Returns how many bytes follow the first byte of a character, or nothing if no character can begin with this byte.
std::optional<int> FollowingBytes(unsigned firstByte)
{
    if (firstByte < 0x80)
        return 0;
    // The bytes from 0x80 to 0xbf can't begin a character. 0xc0 and 0xc1 never occur.
    if (firstByte >= 0xc2 && firstByte < 0xe0)
        return 1;
    if (firstByte >= 0xe0 && firstByte < 0xf0)
        return 2;
    if (firstByte >= 0xf0 && firstByte < 0xf5)
        return 3;
    return std::nullopt;
}
}

/// Returns the character that begins at the byte `at`, and moves `at` to the next one. Invalid bytes are returned as U+FFFD.
char32_t NextCharacter(std::string_view text, size_t& at)
{
    constexpr char32_t Invalid = 0xfffd;
    const auto byteAt = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned firstByte = byteAt(at);
    ++at;
    if (firstByte < 0x80)
        return firstByte;
    const auto following = FollowingBytes(firstByte);
    if (!following)
        return Invalid;
    // The first byte begins with bits that give the number of bytes, and each following byte with the bits 10. The masks remove these bits.
    char32_t character = firstByte & (0x3fu >> *following);
    for (int i = 0; i < *following; ++i) {
        if (at >= text.size() || (byteAt(at) & 0xc0) != 0x80)
            return Invalid;
        character = character << 6 | (byteAt(at) & 0x3f);
        ++at;
    }
    // The lowest valid character for 0 to 3 following bytes. A lower one has a shorter form, so the long form is invalid.
    constexpr char32_t Min[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xd800 && character < 0xe000;
    const bool isValid = character >= Min[*following] && character <= 0x10ffff && !isSurrogate;
    return isValid ? character : Invalid;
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
    // In UTF-8, the first byte says how many others follow. Each of those holds 6 bits of the character.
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
/// Returns the small letter for a Latin or Cyrillic capital letter of a European language. All other characters stay as they are.
char32_t ToLowerCase(char32_t c)
{
    const auto isIn = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    if (isIn(U'İ', U'ı'))    // these two Turkish letters become i, like I
        return U'i';
    // In these alphabets, the small letters have the same order as the capital ones, 32 or 80 codes later.
    if (isIn(U'A', U'Z') || (isIn(U'À', U'Þ') && c != U'×') || isIn(U'А', U'Я'))
        return c + 32;
    if (isIn(U'Ѐ', U'Џ'))
        return c + 80;
    if (c == U'Ÿ')
        return U'ÿ';
    // Each of the other capital letters is followed by its small letter.
    const bool isOdd = c % 2 == 1;
    const bool areCapitalsEven = isIn(U'Ā', U'ķ') || isIn(U'Ŋ', U'ŷ') || isIn(U'Ș', U'ț') || isIn(U'Ґ', U'ґ');
    if (areCapitalsEven)
        return isOdd ? c : c + 1;
    const bool areCapitalsOdd = isIn(U'Ĺ', U'ň') || isIn(U'Ź', U'ž');
    if (areCapitalsOdd)
        return isOdd ? c + 1 : c;
    return c;
}
}

std::string FoldCase(std::string_view text)
{
    std::string lowerCase;
    for (size_t at = 0; at < text.size();)
        AppendCharacter(lowerCase, ToLowerCase(NextCharacter(text, at)));
    return lowerCase;
}
