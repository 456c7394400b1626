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

/// Names what could stand there, unless it is too much to say.
template <class T>
Error NoSuch(const std::string& cell)
{
    constexpr size_t Sayable = 12;
    std::string message = "there is no \"" + cell + "\"";
    const auto known = EnumValues<T>();
    if (known.size() > 1 && known.size() <= Sayable) {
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
        throw NoSuch<T>(cell);
    value = *found;
}

/// What has a name and is made from it, such as a sound.
template <class T>
    requires std::constructible_from<T, std::string_view>
void Read(const std::string& cell, T& value)
{
    value = T(cell);
}
}
