#include "engine/room/value.h"

#include <algorithm>

namespace {
bool AllFinite(std::initializer_list<float> numbers)
{
    return std::ranges::all_of(numbers, [](float number) { return std::isfinite(number); });
}

struct Finite {
    bool operator()(float v) const { return std::isfinite(v); }
    bool operator()(Vec2 v) const { return AllFinite({v.x, v.y}); }
    bool operator()(Vec3 v) const { return AllFinite({v.x, v.y, v.z}); }
    bool operator()(const Quat& q) const { return AllFinite({q.x, q.y, q.z, q.w}); }
    bool operator()(const Value& value) const { return IsFinite(value); }
    template <class T>
    bool operator()(const std::vector<T>& list) const
    {
        return std::ranges::all_of(list, *this);
    }
    template <class T>
    bool operator()(const T&) const
    {
        return true;
    }
};
}

bool IsFinite(const Value& value) { return std::visit(Finite{}, static_cast<const Value::variant&>(value)); }
