#pragma once

#include "engine/scene/scenes.h"

#include <algorithm>

namespace Scenes {
/// Returns the first component of class `T` on an active object with this name, or an empty `Ref`.
template <class T>
Ref<T> FindNamed(std::string_view name)
{
    const auto all = FindAll<T>();
    const auto found = std::ranges::find(all, name, [](const Ref<T>& component) { return std::string_view(component->Object().Name()); });
    return found == all.end() ? nullptr : *found;
}
}
