#include "engine/core/text_format.h"

#include "engine/core/error.h"
#include "engine/core/number_marks.h"

#include <fmt/args.h>
#include <fmt/format.h>

/// Returns a text such as "{0} of {1}" with the arguments in place of the placeholders. Raises an error if a placeholder has no argument.
std::string FormatText(std::string_view text, const std::vector<std::string>& arguments)
{
    fmt::dynamic_format_arg_store<fmt::format_context> store;
    for (const auto& argument : arguments)
        store.push_back(std::cref(argument));    // refers to the argument instead of copying it
    try {
        return fmt::vformat(text, store);
    } catch (const fmt::format_error& error) {
        throw Error("Can't fill in the placeholders of \"" + std::string(text) + "\": " + error.what());
    }
}

static std::string WithDecimalMark(std::string number)
{
    if (const auto point = number.find('.'); point != number.npos)
        number.replace(point, 1, NumberMarks::Current().Decimal);
    return number;
}

std::string NumberText(float number) { return WithDecimalMark(fmt::format("{:.7g}", number)); }
std::string NumberText(double number) { return WithDecimalMark(fmt::format("{:.15g}", number)); }
