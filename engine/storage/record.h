#pragma once

#include "engine/storage/json.h"

#include <array>
#include <charconv>
#include <limits>
#include <map>
#include <string>
#include <type_traits>
#include <vector>

// Records become JSON by the fields that they declare, in that order:
//
//     struct Score {
//         std::string Name;
//         int Points = 100;
//         static constexpr auto Fields = FieldTable(Field{"name", &Score::Name}, Field{"points", &Score::Points});
//     };
//
// Reading never fails: what is missing or of another kind keeps its default, and unknown members are ignored.

template <class T, class M>
struct Field {
    const char* Name;
    M T::* Member;
};

/// Hands all its fields to whoever calls it. Half the game sees records and few files store them, so that this costs the
/// compiler less than a tuple does.
constexpr auto FieldTable(auto... fields)
{
    return [=](auto&& take) { return take(fields...); };
}

namespace Records {
template <class T>
concept HasFields = requires { T::Fields; };
/// One that knows its own JSON.
template <class T>
concept HasOwnForm = requires(const T& value) { value.AsJson(); };

template <class T>
Json ToJson(const T& value)
{
    if constexpr (std::is_same_v<T, bool>) {
        return {value};
    } else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) {
        return {static_cast<int64_t>(value)};
    } else if constexpr (std::is_same_v<T, float>) {
        // The shortest digits that read as this float, not the nearest double's.
        char digits[32];
        const auto end = std::to_chars(digits, std::end(digits), value).ptr;
        double shortest = value;
        std::from_chars(digits, end, shortest);
        return {shortest};
    } else if constexpr (std::is_floating_point_v<T>) {
        return {value};
    } else if constexpr (std::is_convertible_v<T, std::string>) {
        return {std::string(value)};
    } else if constexpr (HasOwnForm<T>) {
        return value.AsJson();
    } else if constexpr (HasFields<T>) {
        Json::Members members;
        T::Fields([&](const auto&... field) { (members.emplace_back(field.Name, ToJson(value.*field.Member)), ...); });
        return {std::move(members)};
    } else if constexpr (requires { typename T::mapped_type; }) {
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

template <class T>
void Read(const Json& json, T& into)
{
    if constexpr (std::is_same_v<T, bool>) {
        if (const auto* value = json.If<bool>())
            into = *value;
    } else if constexpr (std::is_enum_v<T>) {
        auto number = static_cast<std::underlying_type_t<T>>(into);
        Read(json, number);
        into = static_cast<T>(number);
    } else if constexpr (std::is_integral_v<T>) {
        const auto* value = json.If<int64_t>();
        if (value && *value >= static_cast<int64_t>(std::numeric_limits<T>::min()) &&
            (sizeof(T) == 8 || *value <= static_cast<int64_t>(std::numeric_limits<T>::max())))
            into = static_cast<T>(*value);
    } else if constexpr (std::is_floating_point_v<T>) {
        if (const auto* value = json.If<double>())
            into = static_cast<T>(*value);
        else if (const auto* whole = json.If<int64_t>())
            into = static_cast<T>(*whole);
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (const auto* value = json.If<std::string>())
            into = *value;
    } else if constexpr (HasOwnForm<T>) {
        into.FromJson(json);
    } else if constexpr (HasFields<T>) {
        const auto readField = [&](const auto& field) {
            if (const Json* member = json.Find(field.Name))
                Read(*member, into.*field.Member);
        };
        T::Fields([&](const auto&... field) { (readField(field), ...); });
    } else if constexpr (requires { typename T::mapped_type; }) {
        if (const auto* members = json.If<Json::Members>()) {
            into.clear();
            for (const auto& [name, member] : *members)
                Read(member, into[name]);
        }
    } else if (const auto* list = json.If<Json::List>()) {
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

/// False if the text is no JSON at all, or a bare number where a record should be; `into` stays as it was.
template <class T>
bool FromText(std::string_view text, T& into)
{
    const auto json = Json::Parse(text);
    if (!json || ((HasFields<T> || HasOwnForm<T>) && !json->If<Json::Members>()))
        return false;
    Read(*json, into);
    return true;
}
}
