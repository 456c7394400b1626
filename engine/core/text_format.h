#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

/// Fills the places of a text: "{0} of {1}". Doubled braces become single ones. An unfilled place is an error.
std::string FormatText(std::string_view text, const std::vector<std::string>& arguments);

/// As many digits as the type is good for, seven or fifteen, without trailing zeros: 0.1f * 100 is "10".
std::string NumberText(float number);
std::string NumberText(double number);

/// With texts and numbers: `FormatText("{0}: {1}%", name, 12.5f)`.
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
