#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/error.h"

#include <charconv>
#include <type_traits>

/// What stands in one cell of a `Sheet`, as a value of the asked kind. Another is an error that shows the cell.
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
    if (error != std::errc() || stop != end || !(value >= 0))
        throw Error("\"" + cell + "\" is no " + (std::is_integral_v<T> ? "whole number" : "number") + " from 0 up");
}

template <class T>
    requires std::is_enum_v<T>
void Read(const std::string& cell, T& value)
{
    const auto found = EnumValue<T>(cell);
    if (!found)
        throw Error("there is no \"" + cell + "\"");
    value = *found;
}
}
