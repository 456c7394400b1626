#include "engine/core/enum_name.h"

/// Splits a list of values as the compiler prints them, and returns only their names. "LogKind::Error, (LogKind)5" gives "Error" and "",
/// because the value 5 has no name.
std::vector<std::string_view> EnumDetail::ShortNames(std::string_view compilerNames)
{
    constexpr std::string_view Separator = ", ";
    std::vector<std::string_view> names;
    while (!compilerNames.empty()) {
        const auto name = compilerNames.substr(0, compilerNames.find(Separator));
        const bool isLast = name.size() == compilerNames.size();    // no separator follows
        compilerNames.remove_prefix(isLast ? name.size() : name.size() + Separator.size());
        const bool hasName = name.front() != '(';
        const auto shortName = name.substr(name.rfind(':') + 1);
        names.push_back(hasName ? shortName : "");
    }
    return names;
}
