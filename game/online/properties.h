#pragma once

#include "engine/core/enum_name.h"
#include "engine/room/value.h"

namespace Korvane::Multiplayer {
/// A property of a room or a player. Others may have put there what they like: what is missing or of another type is
/// `otherwise`.
template <class T>
T ReadProperty(const PropertyTable& properties, std::string_view key, T otherwise = {})
{
    const auto found = properties.find(key);
    const auto* value = found == properties.end() ? nullptr : found->second.If<StoredAs<T>>();
    return value ? static_cast<T>(*value) : otherwise;
}

/// The same for an enumeration; so is a number that has no name.
template <class E>
E ReadEnum(const PropertyTable& properties, std::string_view key, E otherwise = {})
{
    const E value = ReadProperty(properties, key, otherwise);
    return EnumValue<E>(EnumName(value)) ? value : otherwise;
}

/// Of somebody's line, in ms: a number that can be shown, whatever he says.
inline int ReadPing(const PropertyTable& properties) { return std::clamp(ReadProperty<int>(properties, "Ping"), 0, 9999); }
}
