#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

/// A JSON value. Objects keep the order of their members.
struct Json {
    using List = std::vector<Json>;
    using Members = std::vector<std::pair<std::string, Json>>;

    std::variant<std::nullptr_t, bool, int64_t, double, std::string, List, Members> Value = nullptr;

    /// None if the text is broken.
    static std::optional<Json> Parse(std::string_view text);
    /// What is wrong with such a text: the line, the column and what was expected there.
    static std::string Mistake(std::string_view text);
    /// On one line, in plain ASCII: other letters are escaped.
    std::string Write() const;

    /// The value as one of the kinds above, or null.
    template <class T>
    const T* If() const
    {
        return std::get_if<T>(&Value);
    }
    /// A member of an object, or null.
    const Json* Find(std::string_view name) const;
};
