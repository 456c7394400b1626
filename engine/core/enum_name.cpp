#include "engine/core/enum_name.h"

std::vector<std::string_view> EnumDetail::ShortNames(std::string_view spelled)
{
    std::vector<std::string_view> names;
    while (!spelled.empty()) {
        auto name = spelled.substr(0, spelled.find(", "));
        spelled.remove_prefix(std::min(name.size() + 2, spelled.size()));
        const bool isNumber = name.front() == '(';    // "(LogKind)2"
        names.push_back(isNumber ? "" : name.substr(name.rfind(':') + 1));
    }
    return names;
}
