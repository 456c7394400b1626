#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Replaces the placeholders of a text such as "{0} of {1}" by the arguments. "{{" and "}}" become single braces. Raises an error
/// if an argument is missing.
std::string FormatText(std::string_view text, const std::vector<std::string>& arguments);

/// Returns a number as text for the player, without trailing zeros and with the decimal mark of the current language. Rounds it to
/// the digits that its type can hold, 7 or 15, so that 0.1f * 100 is "10".
std::string NumberText(float number);
std::string NumberText(double number);

/// Replaces the placeholders of a text by texts and numbers: `FormatText("{0}: {1}%", name, 12.5f)`.
template <class... T>
std::string FormatText(std::string_view text, const T&... values)
{
    const auto asText = [](const auto& value) -> std::string {
        if constexpr (std::is_floating_point_v<std::decay_t<decltype(value)>>)
            return NumberText(value);
        else if constexpr (std::is_integral_v<std::decay_t<decltype(value)>>)
            return std::to_string(value);
        else
            return value;
    };
    return FormatText(text, std::vector<std::string>{asText(values)...});
}
