#pragma once

#include "content/screens/style.h"

namespace Korvane {
/// Adds a screen of class `T`, a `ViewBase`. Its controls have to be added to `m_ViewObject`, which fills the window.
template <class T>
Ref<T> AddView(SceneObject& parent, const char* name)
{
    auto& object = Style::AddArea(parent, name, Style::Fill);
    const auto view = object.Add<T>();
    view->m_ViewObject = Style::AddArea(object, "Controls", Style::Fill);
    return view;
}
}
