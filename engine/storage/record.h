#pragma once

#include "engine/storage/json.h"

#include <array>
#include <charconv>
#include <map>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

// A record is a struct that can be stored as JSON. It lists its fields in the order in which they are written:
//
//     struct Score {
//         std::string Name;
//         int Points = 100;
//         static constexpr auto Fields = FieldTable(Field{"name", &Score::Name}, Field{"points", &Score::Points});
//     };
//
// Reading never fails: a field that is missing or has another type keeps its value, and unknown members are ignored.

template <class T, class M>
struct Field {
    const char* Name;
    M T::* Member;
};

/// Returns a function that passes all fields to the function `visit`. A tuple could hold them, too, but takes longer to compile, and
/// many files include records without storing any.
constexpr auto FieldTable(auto... fields)
{
    return [=](auto&& visit) { return visit(fields...); };
}

namespace Records {
template <class T>
concept HasFields = requires { T::Fields; };
/// Types that convert themselves, with `AsJson` and `FromJson`.
template <class T>
concept ConvertsItself = requires(const T& value) { value.AsJson(); };

template <class T>
concept IsMap = requires { typename T::mapped_type; };

template <class T>
Json ToJson(const T& value)
{
    if constexpr (std::is_same_v<T, bool>) {
        return {value};
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return {static_cast<int64_t>(value)};
    } else if constexpr (std::is_same_v<T, float>) {
        // As a double, 0.1f would be written as 0.10000000149011612.
        char digits[32];
        const auto end = std::to_chars(digits, std::end(digits), value).ptr;
        double rounded = value;
        std::from_chars(digits, end, rounded);
        return {rounded};
    } else if constexpr (std::is_floating_point_v<T>) {
        return {value};
    } else if constexpr (std::is_convertible_v<T, std::string>) {
        return {std::string(value)};
    } else if constexpr (ConvertsItself<T>) {
        return value.AsJson();
    } else if constexpr (HasFields<T>) {
        Json::Members members;
        T::Fields([&](const auto&... field) { (members.emplace_back(field.Name, ToJson(value.*field.Member)), ...); });
        return {std::move(members)};
    } else if constexpr (IsMap<T>) {
        Json::Members members;
        for (const auto& [name, item] : value)
            members.emplace_back(name, ToJson(item));
        return {std::move(members)};
    } else {
        Json::List list;
        for (const auto& item : value)
            list.push_back(ToJson<typename T::value_type>(item));
        return {std::move(list)};
    }
}

/// Reads a value into `into`. Leaves `into` as it is if the JSON has another type, or a number that doesn't fit.
template <class T>
void Read(const Json& json, T& into)
{
    if constexpr (std::is_same_v<T, bool>) {
        if (const auto* value = json.GetIf<bool>())
            into = *value;
    } else if constexpr (std::is_enum_v<T>) {
        auto number = static_cast<std::underlying_type_t<T>>(into);
        Read(json, number);
        into = static_cast<T>(number);
    } else if constexpr (std::is_integral_v<T>) {
        const auto* value = json.GetIf<int64_t>();
        if (value && std::in_range<T>(*value))
            into = static_cast<T>(*value);
    } else if constexpr (std::is_floating_point_v<T>) {
        if (const auto* value = json.GetIf<double>())
            into = static_cast<T>(*value);
        else if (const auto* whole = json.GetIf<int64_t>())
            into = static_cast<T>(*whole);
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (const auto* value = json.GetIf<std::string>())
            into = *value;
    } else if constexpr (ConvertsItself<T>) {
        into.FromJson(json);
    } else if constexpr (HasFields<T>) {
        const auto readField = [&](const auto& field) {
            if (const Json* member = json.Find(field.Name))
                Read(*member, into.*field.Member);
        };
        T::Fields([&](const auto&... field) { (readField(field), ...); });
    } else if constexpr (IsMap<T>) {
        if (const auto* members = json.GetIf<Json::Members>()) {
            into.clear();
            for (const auto& [name, member] : *members)
                Read(member, into[name]);
        }
    } else if (const auto* list = json.GetIf<Json::List>()) {
        into.clear();
        for (const auto& item : *list) {
            typename T::value_type value{};
            Read(item, value);
            into.push_back(std::move(value));
        }
    }
}

template <class T>
std::string ToText(const T& record)
{
    return ToJson(record).Write();
}

/// Reads a record from JSON text. Returns false and leaves `into` as it is if the text isn't valid JSON, or if `T` is stored as a JSON
/// object and the text contains another type.
template <class T>
bool FromText(std::string_view text, T& into)
{
    constexpr bool NeedsObject = HasFields<T> || ConvertsItself<T>;
    const auto json = Json::Parse(text);
    if (!json || (NeedsObject && !json->GetIf<Json::Members>()))
        return false;
    Read(*json, into);
    return true;
}
}
