#pragma once

#include "engine/core/enum_name.h"
#include "engine/room/value.h"

namespace Korvane::Multiplayer {
/// Reads a property of a room or a player. Returns `fallback` if it is missing or has another type, since other players' programs may
/// publish anything.
template <class T>
T ReadProperty(const PropertyTable& properties, std::string_view key, T fallback = {})
{
    const auto found = properties.find(key);
    const auto* value = found == properties.end() ? nullptr : found->second.If<StoredAs<T>>();
    return value ? static_cast<T>(*value) : fallback;
}

/// Like `ReadProperty`, but also returns `fallback` for a number that is no value of the enumeration.
template <class E>
E ReadEnum(const PropertyTable& properties, std::string_view key, E fallback = {})
{
    const E value = ReadProperty(properties, key, fallback);
    return EnumValue<E>(EnumName(value)) ? value : fallback;
}

/// Reads a published ping in ms, clamped to what the screens can show.
inline int ReadPing(const PropertyTable& properties) { return std::clamp(ReadProperty<int>(properties, "Ping"), 0, 9999); }
}
