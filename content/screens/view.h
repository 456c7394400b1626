#pragma once

#include "content/screens/style.h"

namespace Korvane {
/// A screen, and the object with its controls over the whole window.
template <class T>
Ref<T> AddView(SceneObject& on, const char* name)
{
    auto& object = Style::AddArea(on, name, Spot());
    const auto view = object.Add<T>();
    view->m_ViewObject = Style::AddArea(object, "Controls", Spot());
    return view;
}
}
