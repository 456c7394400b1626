#pragma once

#include "engine/core/enum_name.h"
#include "engine/room/value.h"

namespace Korvane::Multiplayer {
/// Returns a property of a room or a player, or `fallback` if it is missing or has another type.
template <class T>
T ReadProperty(const PropertyTable& properties, std::string_view key, T fallback = {})
{
    const auto found = properties.find(key);
    const auto* value = found == properties.end() ? nullptr : found->second.GetIf<StoredAs<T>>();
    return value ? static_cast<T>(*value) : fallback;
}

/// Like `ReadProperty`, but also returns `fallback` for a number that is no value of the enumeration.
template <class E>
E ReadEnum(const PropertyTable& properties, std::string_view key, E fallback = {})
{
    const E value = ReadProperty(properties, key, fallback);
    return EnumValue<E>(EnumName(value)) ? value : fallback;
}

constexpr int MaxPing = 9999;    // ms; the screens have room for four digits

/// Returns a published ping in ms, from 0 to `MaxPing`.
inline int ReadPing(const PropertyTable& properties) { return std::clamp(ReadProperty<int>(properties, "Ping"), 0, MaxPing); }
}
