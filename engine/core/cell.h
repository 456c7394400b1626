#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/error.h"

#include <charconv>
#include <type_traits>

/// Converts the text of a cell of a `Sheet` to a value. If that isn't possible, `Read` raises an error that quotes the text.
namespace Cell {
inline void Read(const std::string& cell, std::string& value) { value = cell; }

inline void Read(const std::string& cell, bool& value)
{
    if (cell != "yes" && cell != "no")
        throw Error("\"" + cell + "\" is neither yes nor no");
    value = cell == "yes";
}

template <class T>
    requires std::is_arithmetic_v<T>
void Read(const std::string& cell, T& value)
{
    const char* end = cell.data() + cell.size();
    const auto [stop, error] = std::from_chars(cell.data(), end, value);
    const bool isNumber = error == std::errc() && stop == end;
    if (!isNumber || !(value >= 0))    // "nan" is refused, too
        throw Error("\"" + cell + "\" is no " + (std::is_integral_v<T> ? "whole number" : "number") + " from 0 up");
}

/// The error for a name that the enumeration doesn't have. Lists the valid names if there are only a few.
template <class T>
Error UnknownName(const std::string& cell)
{
    constexpr size_t MaxListedNames = 12;
    std::string message = "there is no \"" + cell + "\"";
    const auto known = EnumValues<T>();
    if (known.size() > 1 && known.size() <= MaxListedNames) {
        for (const T value : known)
            message += (value == known.front() ? ", only " : ", ") + EnumName(value);
    }
    return Error(message);
}

template <class T>
    requires std::is_enum_v<T>
void Read(const std::string& cell, T& value)
{
    const auto found = EnumValue<T>(cell);
    if (!found)
        throw UnknownName<T>(cell);
    value = *found;
}

/// For types that are constructed from a name, such as `Sound`.
template <class T>
    requires std::constructible_from<T, std::string_view>
void Read(const std::string& cell, T& value)
{
    value = T(cell);
}
}
