#pragma once

#include "engine/scene/scenes.h"
#include "game/frame/dependency_controller.h"

// Managers that exist once. `T` is the manager's own class.

/// Found in the scenes and set up when first asked for, or when its scene creates it; then it announces itself.
template <class T, bool IsKept>
class FoundManager : public Component {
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
            throw Error("Failed to get instance of type " + std::string(::ClassName<T>()));
        s_Instance = found;
        if constexpr (IsKept)
            found->Object().KeepAcrossScenes();
        static_cast<FoundManager&>(*found).OnSetUp();
        DependencyController::SetLoaded(::ClassName<T>(), IsKept ? DependencyType::Global : DependencyType::Local);
    }
    void OnCreate() final
    {
        if (!s_Instance)
            SetUp(static_cast<T*>(this));
        else if (IsKept && s_Instance != static_cast<T*>(this))
            Object().Destroy();
    }

    inline static Ref<T> s_Instance;
};

/// One for the whole run; a copy that comes with the same scene later destroys its object.
template <class T>
using PersistentManager = FoundManager<T, true>;
/// One for each scene that has it. After its scene it counts as absent.
template <class T>
using SceneManager = FoundManager<T, false>;

/// One for each battle; `Base` may also be `NetworkComponent`. Those who wait for it go on once it has announced itself.
template <class T, class Base = Component>
class BattleManager : public Base {
public:
    static T& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

protected:
    void Announce()
    {
        s_Instance = static_cast<T*>(this);
        DependencyController::SetLoaded(::ClassName<T>(), DependencyType::Local);
    }

private:
    inline static Ref<T> s_Instance;
};
