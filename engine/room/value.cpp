#include "engine/room/value.h"

Value::Value() = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

void Merge(PropertyTable& properties, const PropertyTable& changed)
{
    for (const auto& [key, value] : changed)
        properties.insert_or_assign(key, value);
}
