#pragma once

#include <string_view>

/// What a language writes into its numbers: "1,234.5" or "1.234,5". Every text that a player reads follows the one in use.
struct NumberMarks {
    std::string_view Thousands = ",", Decimal = ".";

    inline static NumberMarks& InUse()
    {
        static NumberMarks marks;
        return marks;
    }
};
