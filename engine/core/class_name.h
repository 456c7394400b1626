#pragma once

#include <string_view>

/// The short name of a class, without its namespace: `ClassName<Korvane::PlayerController>()` is "PlayerController".
template <class T>
consteval std::string_view ClassName()
{
    std::string_view name = __PRETTY_FUNCTION__;    // "... ClassName() [T = Korvane::PlayerController]"
    constexpr std::string_view Start = "T = ";
    name.remove_prefix(name.find(Start) + Start.size());
    name.remove_suffix(1);    // "]"
    const auto templateArguments = name.find('<');
    const auto colon = name.rfind(':', templateArguments);
    return colon == name.npos ? name : name.substr(colon + 1);
}
