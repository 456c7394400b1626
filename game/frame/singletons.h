#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
[[noreturn]] void RaiseNoManager(std::string_view className);

/// Base of a component that exists only once. `T` is the derived class; other code gets the component by `T::Instance()`.
///
/// A manager is set up when its scene creates it, or earlier if another component calls `Instance`. So `OnStart` of all components can
/// use every manager of the scene.
template <class T, class Base, bool IsPersistent>
class Manager : public Base {
public:
    static T& Instance()
    {
        if (!s_Instance)
            SetUp(Scenes::Find<T>());
        return *s_Instance;
    }
    /// Whether the manager exists and is set up. Unlike `Instance`, it doesn't look for the manager in the scenes.
    static bool HasInstance() { return s_Instance != nullptr; }

protected:
    virtual void OnSetUp() {}

private:
    static void SetUp(const Ref<T>& found)
    {
        if (!found)
            RaiseNoManager(::ClassName<T>());
        s_Instance = found;
        if constexpr (IsPersistent)
            found->Object().KeepAcrossScenes();
        static_cast<Manager&>(*found).OnSetUp();
    }
    void OnCreate() final
    {
        if (!s_Instance)
            SetUp(static_cast<T*>(this));
        else if (IsPersistent && s_Instance != static_cast<T*>(this))
            this->Object().Destroy();
    }

    inline static Ref<T> s_Instance;
};

/// A manager that stays until the program ends. If its scene is loaded again, the first instance stays, and the new one is destroyed.
template <class T>
using PersistentManager = Manager<T, Component, true>;
/// A manager that exists as long as its scene. Afterwards `HasInstance` returns false.
template <class T, class Base = Component>
using SceneManager = Manager<T, Base, false>;
}
