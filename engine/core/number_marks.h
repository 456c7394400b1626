#pragma once

#include <string_view>

/// How a language separates thousands and decimals: "1,234.5" or "1.234,5". All numbers in texts for the player are written
/// with `Current()`, the marks of the current language.
struct NumberMarks {
    std::string_view Thousands = ",", Decimal = ".";

    inline static NumberMarks& Current()
    {
        static NumberMarks marks;
        return marks;
    }
};
