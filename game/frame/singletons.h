#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
[[noreturn]] void RaiseNoManager(std::string_view className);

/// Exists once: whoever needs it asks its class. Found in the scenes and set up when first asked for, or when its scene
/// creates it; so in `OnStart` of anything, all that stand in the scene are there. `T` is the manager's own class.
template <class T, class Base, bool IsKept>
class Manager : public Base {
public:
    static T& Instance()
    {
        if (!s_Instance)
            SetUp(Scenes::Find<T>());
        return *s_Instance;
    }
    /// Never searches.
    static bool HasInstance() { return s_Instance != nullptr; }

protected:
    virtual void OnSetUp() {}

private:
    static void SetUp(const Ref<T>& found)
    {
        if (!found)
            RaiseNoManager(::ClassName<T>());
        s_Instance = found;
        if constexpr (IsKept)
            found->Object().KeepAcrossScenes();
        static_cast<Manager&>(*found).OnSetUp();
    }
    void OnCreate() final
    {
        if (!s_Instance)
            SetUp(static_cast<T*>(this));
        else if (IsKept && s_Instance != static_cast<T*>(this))
            this->Object().Destroy();
    }

    inline static Ref<T> s_Instance;
};

/// One for the whole run; a copy that comes with the same scene later destroys its object.
template <class T>
using PersistentManager = Manager<T, Component, true>;
/// One for each scene that has it. After its scene it counts as absent.
template <class T, class Base = Component>
using SceneManager = Manager<T, Base, false>;
}
