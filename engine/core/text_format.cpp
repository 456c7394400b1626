#include "engine/core/text_format.h"

#include "engine/core/error.h"
#include "engine/core/number_marks.h"

#include <charconv>
#include <cstdio>

std::string FormatText(std::string_view text, const std::vector<std::string>& arguments)
{
    std::string result;
    for (size_t at = 0; at < text.size(); ++at) {
        const char letter = text[at];
        if (letter != '{' && letter != '}') {
            result += letter;
            continue;
        }
        if (at + 1 < text.size() && text[at + 1] == letter) {
            result += letter;
            ++at;
            continue;
        }
        size_t number = arguments.size();
        const char* end = text.data() + text.size();
        const auto [next, error] = std::from_chars(text.data() + at + 1, end, number);
        if (letter == '}' || next == end || *next != '}' || number >= arguments.size())
            throw Error("A place that nothing fills in \"" + std::string(text) + "\"");
        result += arguments[number];
        at = static_cast<size_t>(next - text.data());
    }
    return result;
}

namespace {
std::string Rounded(double number, int most)
{
    char digits[32];
    std::snprintf(digits, sizeof digits, "%.*g", most, number);
    std::string text = digits;
    if (const auto point = text.find('.'); point != text.npos)
        text.replace(point, 1, NumberMarks::InUse().Decimal);
    return text;
}
}

std::string NumberText(float number) { return Rounded(static_cast<double>(number), 7); }
std::string NumberText(double number) { return Rounded(number, 15); }
