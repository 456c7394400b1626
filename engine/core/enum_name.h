#pragma once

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
/// What the compiler calls these values: "... Values = <LogKind::Info, LogKind::Error, (LogKind)2>]". All at once, as a
/// function for each value would take it most of a file's time.
template <class E, E... Values>
consteval std::string_view Spelled()
{
    std::string_view names = __PRETTY_FUNCTION__;
    names.remove_prefix(names.rfind('<') + 1);
    names.remove_suffix(2);
    return names;
}
template <class E, int... Offsets>
consteval std::string_view SpelledInRange(std::integer_sequence<int, Offsets...>)
{
    return Spelled<E, static_cast<E>(EnumRange<E>::Min + Offsets)...>();
}
template <class E>
consteval std::string_view AllSpelled()
{
    return SpelledInRange<E>(std::make_integer_sequence<int, EnumRange<E>::Max - EnumRange<E>::Min + 1>());
}

/// The short names in the order of their values, empty where a value has none.
std::vector<std::string_view> ShortNames(std::string_view spelled);
template <class E>
const std::vector<std::string_view>& Table()
{
    static const auto names = ShortNames(AllSpelled<E>());
    return names;
}
}

/// The value's name, or its decimal digits where it has none.
template <class E>
std::string EnumName(E value)
{
    const auto number = static_cast<int64_t>(value);
    if (number >= EnumRange<E>::Min && number <= EnumRange<E>::Max) {
        const auto name = EnumDetail::Table<E>()[static_cast<size_t>(number - EnumRange<E>::Min)];
        if (!name.empty())
            return std::string(name);
    }
    return std::to_string(number);
}

template <class E>
std::optional<E> EnumValue(std::string_view name)
{
    for (int i = EnumRange<E>::Min; i <= EnumRange<E>::Max; ++i) {
        if (!name.empty() && EnumDetail::Table<E>()[static_cast<size_t>(i - EnumRange<E>::Min)] == name)
            return static_cast<E>(i);
    }
    return std::nullopt;
}

/// How many values have a name.
template <class E>
consteval size_t EnumCount()
{
    constexpr auto spelled = EnumDetail::AllSpelled<E>();
    size_t count = EnumRange<E>::Max - EnumRange<E>::Min + 1;
    for (const char letter : spelled)
        count -= letter == '(' ? 1 : 0;
    return count;
}

/// All values that have a name, in the order of their numbers.
template <class E>
std::vector<E> EnumValues()
{
    std::vector<E> values;
    for (int i = EnumRange<E>::Min; i <= EnumRange<E>::Max; ++i) {
        if (!EnumDetail::Table<E>()[static_cast<size_t>(i - EnumRange<E>::Min)].empty())
            values.push_back(static_cast<E>(i));
    }
    return values;
}
