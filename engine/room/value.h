#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <map>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

/// A value that players' machines can send each other. It arrives with the type that it was sent with: a byte stays a byte.
struct Value;
using ValueList = std::vector<Value>;

struct Value : std::variant<std::monostate, bool, uint8_t, int16_t, int32_t, float, std::string, Vec2, Turn, std::vector<uint8_t>,
                            std::vector<int32_t>, std::vector<float>, std::vector<Vec2>, ValueList> {
    using variant::variant;

    // Defined in value.cpp, because a thousand files include this header and each of them would compile these again.
    Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    bool IsNone() const { return index() == 0; }
    /// Returns the value as a `T`. Raises an error if it has another type.
    template <class T>
    const T& As() const
    {
        return std::get<T>(static_cast<const variant&>(*this));
    }
    /// Returns null if the value has another type.
    template <class T>
    const T* GetIf() const
    {
        return std::get_if<T>(static_cast<const variant*>(this));
    }
};

/// Properties of a player or a room, by key.
using PropertyTable = std::map<std::string, Value, std::less<>>;
/// Adds the changed properties, or replaces their values. All other properties stay as they are.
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

/// The type with which a `Value` stores a `T`: enumerations as their underlying type, everything else as it is.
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
