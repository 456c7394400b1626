#include "engine/core/text_reader.h"

#include "engine/core/error.h"
#include "engine/core/log.h"

#include <charconv>
#include <string>

/// Returns the parts of a text between its blanks and tabs. None of them is empty.
std::vector<std::string_view> SplitWords(std::string_view text)
{
    constexpr std::string_view Blanks = " \t\r";    // in text from Windows, each line ends with `\r`
    std::vector<std::string_view> words;
    size_t start = text.find_first_not_of(Blanks);
    while (start != text.npos) {
        const size_t end = std::min(text.find_first_of(Blanks, start), text.size());    // the last word ends with the text
        words.push_back(text.substr(start, end - start));
        start = text.find_first_not_of(Blanks, end);
    }
    return words;
}

/// Returns the parts of a text between its separators. A part is empty if nothing stands between two separators.
std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    while (true) {
        const size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == text.npos)
            return parts;
        text.remove_prefix(end + 1);
    }
}

/// Returns the number that the whole word stands for. Raises an error if the word is no number.
float ReadNumber(std::string_view word)
{
    float number = 0;
    const char* end = word.data() + word.size();
    const auto [stop, error] = std::from_chars(word.data(), end, number);
    if (error != std::errc() || stop != end)
        throw Error("Not a number: \"" + std::string(word) + "\"");
    return number;
}

/// Reads "#RRGGBB" or "#RRGGBBAA". Raises an error if the word is neither.
Color ReadColor(std::string_view word)
{
    uint32_t value = 0;
    const char* end = word.data() + word.size();
    const bool hasAlpha = word.size() == std::string_view("#RRGGBBAA").size();
    const bool hasNoAlpha = word.size() == std::string_view("#RRGGBB").size();
    const bool hasValidForm = (hasNoAlpha || hasAlpha) && word[0] == '#';
    if (!hasValidForm || std::from_chars(word.data() + 1, end, value, 16).ptr != end)
        throw Error("Not a color: \"" + std::string(word) + "\"");
    if (!hasAlpha)
        return Color::Hex(value);
    const uint32_t alpha = value & 255, rgb = value >> 8;
    return Color::Hex(rgb, static_cast<float>(alpha) / 255.0f);
}

/// Calls `read` for each line that isn't empty, without its `//` comment. Logs the errors that `read` raises.
void ReadLines(std::string_view fileName, std::string_view text, const std::function<void(std::string_view line)>& read)
{
    int number = 0;
    for (auto line : Split(text, '\n')) {
        ++number;
        line = line.substr(0, line.find("//"));
        if (SplitWords(line).empty())
            continue;
        try {
            read(line);
        } catch (const std::exception& error) {
            Log::Error(std::string(fileName) + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}
