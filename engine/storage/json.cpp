#include "engine/storage/json.h"

#include <nlohmann/json.hpp>

namespace {
using LibraryValue = nlohmann::json;
using OrderedLibraryValue = nlohmann::ordered_json;    // only for writing: reading thousands of members into it takes minutes

/// Values that are nested deeper are read as null. No record needs so many levels.
constexpr int MaxLevels = 100;

Json FromLibrary(const LibraryValue& value, int level = 0)
{
    if (level == MaxLevels)
        return {};    // null, so that a deeply nested text from another machine can't exhaust the stack
    switch (value.type()) {
    case LibraryValue::value_t::boolean: return {value.get<bool>()};
    case LibraryValue::value_t::number_integer: return {value.get<int64_t>()};
    case LibraryValue::value_t::number_unsigned: {
        const auto number = value.get<uint64_t>();
        if (number > INT64_MAX)
            return {static_cast<double>(number)};
        return {static_cast<int64_t>(number)};
    }
    case LibraryValue::value_t::number_float: return {value.get<double>()};
    case LibraryValue::value_t::string: return {value.get<std::string>()};
    case LibraryValue::value_t::array: {
        Json::List list;
        for (const auto& item : value)
            list.push_back(FromLibrary(item, level + 1));
        return {std::move(list)};
    }
    case LibraryValue::value_t::object: {
        Json::Members members;
        for (const auto& [name, member] : value.items())
            members.emplace_back(name, FromLibrary(member, level + 1));
        return {std::move(members)};
    }
    default: return {};    // null
    }
}

/// Converts a value to the type of the JSON library, which can write it as text.
OrderedLibraryValue ToLibrary(const Json& json)
{
    return std::visit(
        [](const auto& value) -> OrderedLibraryValue {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<T, Json::List>) {
                auto list = OrderedLibraryValue::array();
                for (const auto& item : value)
                    list.push_back(ToLibrary(item));
                return list;
            } else if constexpr (std::is_same_v<T, Json::Members>) {
                OrderedLibraryValue::object_t members;
                for (const auto& [name, member] : value)
                    members.emplace_back(name, ToLibrary(member));    // `[]` would search all earlier members
                return members;
            } else {
                return value;
            }
        },
        json.Value);
}
}

std::optional<Json> Json::Parse(std::string_view text)
{
    constexpr bool RaisesErrors = false;
    const auto value = LibraryValue::parse(text, nullptr, RaisesErrors);
    if (value.is_discarded())
        return std::nullopt;
    return FromLibrary(value);
}

/// Describes the first mistake in an invalid text: its line, its column and what was expected there.
std::string Json::DescribeMistake(std::string_view text)
{
    try {
        (void)LibraryValue::parse(text);
        return "nothing is wrong";
    } catch (const LibraryValue::exception& error) {
        std::string mistake = error.what();
        mistake.erase(0, mistake.find("] ") + 2);    // removes the library's number for the kind of mistake
        // The library says only that it expected a closing bracket, but usually a comma is missing.
        constexpr std::string_view Expected = "; expected ";
        for (const char* bracket : {"'}'", "']'"}) {
            const auto at = mistake.find(std::string(Expected) + bracket);
            if (at != mistake.npos)
                mistake.insert(at + Expected.size(), "',' or ");
        }
        return mistake;
    }
}

std::string Json::Write() const
{
    constexpr int OnOneLine = -1;
    constexpr bool OnlyASCII = true;
    constexpr auto InvalidUTF8 = OrderedLibraryValue::error_handler_t::replace;    // an error would lose the whole record
    return ToLibrary(*this).dump(OnOneLine, ' ', OnlyASCII, InvalidUTF8);
}

const Json* Json::Find(std::string_view name) const
{
    if (const auto* members = GetIf<Members>()) {
        for (const auto& [memberName, member] : *members) {
            if (memberName == name)
                return &member;
        }
    }
    return nullptr;
}
