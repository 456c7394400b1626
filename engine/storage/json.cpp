#include "engine/storage/json.h"

#include <nlohmann/json.hpp>

namespace {
using Library = nlohmann::ordered_json;

constexpr int MostLevels = 100;    // far more than any record has; text from outside must not exhaust the stack

Json From(const Library& value, int level = 0)
{
    if (level == MostLevels)
        return {};
    switch (value.type()) {
    case Library::value_t::boolean: return {value.get<bool>()};
    case Library::value_t::number_integer: return {value.get<int64_t>()};
    case Library::value_t::number_unsigned: {
        const auto number = value.get<uint64_t>();
        if (number > INT64_MAX)
            return {static_cast<double>(number)};
        return {static_cast<int64_t>(number)};
    }
    case Library::value_t::number_float: return {value.get<double>()};
    case Library::value_t::string: return {value.get<std::string>()};
    case Library::value_t::array: {
        Json::List list;
        for (const auto& item : value)
            list.push_back(From(item, level + 1));
        return {std::move(list)};
    }
    case Library::value_t::object: {
        Json::Members members;
        for (const auto& [name, member] : value.items())
            members.emplace_back(name, From(member, level + 1));
        return {std::move(members)};
    }
    default: return {};
    }
}

Library To(const Json& json)
{
    return std::visit(
        [](const auto& value) -> Library {
            using T = std::decay_t<decltype(value)>;
            if constexpr (std::is_same_v<T, Json::List>) {
                Library list = Library::array();
                for (const auto& item : value)
                    list.push_back(To(item));
                return list;
            } else if constexpr (std::is_same_v<T, Json::Members>) {
                Library members = Library::object();
                for (const auto& [name, member] : value)
                    members[name] = To(member);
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
    const auto value = Library::parse(text, nullptr, false);
    if (value.is_discarded())
        return std::nullopt;
    return From(value);
}

std::string Json::Mistake(std::string_view text)
{
    try {
        (void)Library::parse(text);
        return "nothing is wrong";
    } catch (const Library::exception& error) {
        std::string mistake = error.what();
        mistake.erase(0, mistake.find("] ") + 2);    // the library's own number for it
        for (const std::string_view end : {"; expected '}'", "; expected ']'"}) {
            if (const auto place = mistake.find(end); place != mistake.npos)
                mistake.insert(place + std::string_view("; expected ").size(), "',' or ");    // which is what is missing, mostly
        }
        return mistake;
    }
}

/// Text that isn't UTF-8 loses its broken letters, never the whole record.
std::string Json::Write() const { return To(*this).dump(-1, ' ', true, Library::error_handler_t::replace); }

const Json* Json::Find(std::string_view name) const
{
    if (const auto* members = If<Members>()) {
        for (const auto& [known, member] : *members) {
            if (known == name)
                return &member;
        }
    }
    return nullptr;
}
