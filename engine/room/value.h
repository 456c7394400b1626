#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <map>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

/// What travels between players. Each value keeps its exact type: a byte doesn't arrive as an int.
struct Value;
using ValueList = std::vector<Value>;

struct Value : std::variant<std::monostate, bool, uint8_t, int16_t, int32_t, float, std::string, Vec2, Turn, std::vector<uint8_t>,
                            std::vector<int32_t>, std::vector<float>, std::vector<Vec2>, ValueList> {
    using variant::variant;

    // In value.cpp: a thousand files include this, and the compiler would write them anew for each.
    Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    bool IsNone() const { return index() == 0; }
    /// The value as this type; another type inside is an error.
    template <class T>
    const T& As() const
    {
        return std::get<T>(static_cast<const variant&>(*this));
    }
    template <class T>
    const T* If() const
    {
        return std::get_if<T>(static_cast<const variant*>(this));
    }
};

/// Properties of a player or a room, by key.
using PropertyTable = std::map<std::string, Value, std::less<>>;
/// Takes over what has changed; the rest stays.
void Merge(PropertyTable& properties, const PropertyTable& changed);

namespace ValueDetail {
template <class T, bool IsEnum = std::is_enum_v<T>>
struct Stored {
    using Type = T;
};
template <class T>
struct Stored<T, true> {
    using Type = std::underlying_type_t<T>;
};
}

/// How an argument is stored: enumerations as their underlying type, everything else as it is.
template <class T>
using StoredAs = typename ValueDetail::Stored<std::remove_cvref_t<T>>::Type;

template <class T>
Value ToValue(const T& argument)
{
    if constexpr (std::is_convertible_v<const T&, std::string>)
        return std::string(argument);
    else
        return static_cast<StoredAs<T>>(argument);
}
