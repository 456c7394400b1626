#include "engine/core/enum_name.h"

/// Splits a list of names as the compiler prints them: "LogKind::Error, LogKind::Assert, (LogKind)5".
std::vector<std::string_view> EnumDetail::ShortNames(std::string_view compilerNames)
{
    constexpr std::string_view Separator = ", ";
    std::vector<std::string_view> names;
    while (!compilerNames.empty()) {
        const auto name = compilerNames.substr(0, compilerNames.find(Separator));
        // No separator follows the last name.
        compilerNames.remove_prefix(std::min(name.size() + Separator.size(), compilerNames.size()));
        const bool isNumber = name.front() == '(';    // "(LogKind)5": the value 5 has no name
        names.push_back(isNumber ? "" : name.substr(name.rfind(':') + 1));
    }
    return names;
}
