#pragma once

#include "engine/interface/area.h"

/// A screen, and the object with its controls over the whole window.
template <class T>
Ref<T> AddView(SceneObject& on, const char* name)
{
    auto& object = on.AddChild(name);
    object.Add<Area>(Spot());
    const auto view = object.Add<T>();
    auto& controls = object.AddChild("Controls");
    controls.Add<Area>(Spot());
    view->m_ViewObject = controls;
    return view;
}
