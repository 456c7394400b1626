#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The names of enumeration values at run time. An enumeration with values outside 0..255 declares its range:
//     template <> struct EnumRange<LogKind> { static constexpr int Min = -1, Max = 20; };
// One with thousands of values has a table of its own and overloads `EnumName`.

template <class E>
struct EnumRange {
    static constexpr int Min = 0;
    static constexpr int Max = 255;
};

namespace EnumDetail {
template <class E, E Value>
constexpr std::string_view NameOf()
{
    std::string_view name = __PRETTY_FUNCTION__;    // "... [E = LogKind, Value = LogKind::Error]" or "(LogKind)99"
    name.remove_prefix(name.rfind("Value = ") + 8);
    name.remove_suffix(1);
    if (name.front() == '(' || name.front() == '-' || (name.front() >= '0' && name.front() <= '9'))
        return {};
    return name.substr(name.rfind(':') + 1);
}

template <class E, int... Offsets>
constexpr auto Names(std::integer_sequence<int, Offsets...>)
{
    return std::array<std::string_view, sizeof...(Offsets)>{
        NameOf<E, static_cast<E>(EnumRange<E>::Min + Offsets)>()...};
}

template <class E>
inline constexpr auto Table = Names<E>(std::make_integer_sequence<int, EnumRange<E>::Max - EnumRange<E>::Min + 1>());
}

/// The value's name, or its decimal digits where it has none.
template <class E>
std::string EnumName(E value)
{
    const auto number = static_cast<int64_t>(value);
    if (number >= EnumRange<E>::Min && number <= EnumRange<E>::Max) {
        const auto name = EnumDetail::Table<E>[static_cast<size_t>(number - EnumRange<E>::Min)];
        if (!name.empty())
            return std::string(name);
    }
    return std::to_string(number);
}

template <class E>
std::optional<E> EnumValue(std::string_view name)
{
    for (int i = EnumRange<E>::Min; i <= EnumRange<E>::Max; ++i) {
        if (!name.empty() && EnumDetail::Table<E>[static_cast<size_t>(i - EnumRange<E>::Min)] == name)
            return static_cast<E>(i);
    }
    return std::nullopt;
}

/// How many values have a name.
template <class E>
constexpr size_t EnumCount()
{
    size_t count = 0;
    for (const auto name : EnumDetail::Table<E>)
        count += name.empty() ? 0 : 1;
    return count;
}

/// All values that have a name, in the order of their numbers.
template <class E>
std::vector<E> EnumValues()
{
    std::vector<E> values;
    for (int i = EnumRange<E>::Min; i <= EnumRange<E>::Max; ++i) {
        if (!EnumDetail::Table<E>[static_cast<size_t>(i - EnumRange<E>::Min)].empty())
            values.push_back(static_cast<E>(i));
    }
    return values;
}
