#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// A JSON value.
struct Json {
    using List = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    std::variant<std::nullptr_t, bool, int64_t, double, std::string, List, Members> Value = nullptr;

    /// Returns null if the text is no valid JSON. Sorts the members of each object by their names.
    static std::optional<Json> Parse(std::string_view text);
    /// Describes the first mistake in an invalid text: its line, its column and what was expected there.
    static std::string DescribeMistake(std::string_view text);
    /// Returns the value as JSON text on one line, with the members in their present order. Letters that are not ASCII are escaped.
    std::string Write() const;

    /// Returns the value if it has the type `T`, one of those in `Value`. Otherwise returns null.
    template <class T>
    const T* GetIf() const
    {
        return std::get_if<T>(&Value);
    }
    /// Returns the member with this name, or null if there is none or this is no object.
    const Json* Find(std::string_view name) const;
};
