#include "game/frame/number_text.h"

#include "engine/core/number_marks.h"

namespace Korvane {
std::string GroupedNumber(long long number)
{
    std::string text = std::to_string(number);
    const int firstDigit = number < 0 ? 1 : 0;
    for (int position = static_cast<int>(text.size()) - 3; position > firstDigit; position -= 3)
        text.insert(static_cast<size_t>(position), NumberMarks::Current().Thousands);
    return text;
}
}
