#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The names of enumeration values at run time. An enumeration with values outside 0..255 declares its range:
//     template <> struct EnumRange<LogKind> { static constexpr int Min = -1, Max = 20; };
// An enumeration with thousands of values has a table of its own and overloads `EnumName`.

template <class E>
struct EnumRange {
    static constexpr int Min = 0;
    static constexpr int Max = 255;
};

namespace EnumDetail {
/// Returns the names of `Values` as the compiler prints them: "LogKind::Error, LogKind::Assert, (LogKind)5", where 5 has no name.
/// Takes all values at once, because a function for each value would make every file that uses it compile much longer.
template <class E, E... Values>
consteval std::string_view CompilerNames()
{
    std::string_view names = __PRETTY_FUNCTION__;    // "... CompilerNames() [E = LogKind, Values = <LogKind::Error, ...>]"
    names.remove_prefix(names.rfind('<') + 1);
    names.remove_suffix(2);    // ">]"
    return names;
}
template <class E, int... Offsets>
consteval std::string_view CompilerNamesFromMin(std::integer_sequence<int, Offsets...>)
{
    return CompilerNames<E, static_cast<E>(EnumRange<E>::Min + Offsets)...>();
}
template <class E>
consteval std::string_view AllCompilerNames()
{
    return CompilerNamesFromMin<E>(std::make_integer_sequence<int, EnumRange<E>::Max - EnumRange<E>::Min + 1>());
}

/// Returns only the names themselves, in the order of their values: "LogKind::Error, (LogKind)5" gives "Error" and an empty text.
std::vector<std::string_view> ShortNames(std::string_view compilerNames);
/// Returns the name of the value `number`, or an empty text if the value has no name. `number` must lie in `EnumRange<E>`.
template <class E>
std::string_view ShortName(int number)
{
    static const auto names = ShortNames(AllCompilerNames<E>());
    return names[static_cast<size_t>(number - EnumRange<E>::Min)];
}
}

/// Returns the name of a value, or its number as text if the value has no name.
template <class E>
std::string EnumName(E value)
{
    const auto number = static_cast<int64_t>(value);
    if (number >= EnumRange<E>::Min && number <= EnumRange<E>::Max) {
        const auto name = EnumDetail::ShortName<E>(static_cast<int>(number));
        if (!name.empty())
            return std::string(name);
    }
    return std::to_string(number);
}

template <class E>
std::optional<E> EnumValue(std::string_view name)
{
    for (int number = EnumRange<E>::Min; number <= EnumRange<E>::Max; ++number) {
        if (!name.empty() && EnumDetail::ShortName<E>(number) == name)
            return static_cast<E>(number);
    }
    return std::nullopt;
}

/// How many values have a name.
template <class E>
consteval size_t EnumCount()
{
    constexpr auto names = EnumDetail::AllCompilerNames<E>();
    size_t count = EnumRange<E>::Max - EnumRange<E>::Min + 1;
    for (const char letter : names)
        count -= letter == '(' ? 1 : 0;    // a value without a name is printed as "(LogKind)5"
    return count;
}

/// All values that have a name, in the order of their numbers.
template <class E>
std::vector<E> EnumValues()
{
    std::vector<E> values;
    for (int number = EnumRange<E>::Min; number <= EnumRange<E>::Max; ++number) {
        if (!EnumDetail::ShortName<E>(number).empty())
            values.push_back(static_cast<E>(number));
    }
    return values;
}
