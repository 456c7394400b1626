#pragma once

#include "engine/scene/scenes.h"
#include "game/frame/dependency_controller.h"

// Managers that exist once. `T` is the manager's own class.

/// Found in the scenes and set up when first asked for, or when its scene creates it.
template <class T, bool IsKept>
class FoundSingleton : public Component {
public:
    static T& Instance()
    {
        if (!s_Instance)
            Initialize();
        return *s_Instance;
    }
    /// Never searches.
    static bool HasInstance() { return s_Instance != nullptr; }

protected:
    virtual void OnInitialize() {}

private:
    static void Initialize()
    {
        if (s_Instance)
            return;
        s_Instance = Scenes::Find<T>();
        if (!s_Instance)
            throw Error("Failed to get instance of type " + std::string(::ClassName<T>()));
        if constexpr (IsKept)
            s_Instance->Object().KeepAcrossScenes();
        static_cast<FoundSingleton&>(*s_Instance).OnInitialize();
    }
    void OnCreate() final
    {
        if (IsKept && s_Instance && s_Instance != static_cast<T*>(this))
            Object().Destroy();
        Initialize();
    }

    inline static Ref<T> s_Instance;
};

/// One for the whole run; a copy that comes with the same scene later destroys its object.
template <class T>
using GlobalSingleton = FoundSingleton<T, true>;
/// One for each scene that has it. After its scene it counts as absent.
template <class T>
using LocalSingleton = FoundSingleton<T, false>;

/// One for the whole run, set only by its own creation and announced as ready after its set-up. Asking for it earlier
/// is an error: wait for it.
template <class T>
class PersistentManager : public Component {
public:
    static T& Instance() { return *s_Instance; }
    static bool HasInstance() { return s_Instance != nullptr; }

protected:
    virtual void OnSetUp() {}

private:
    void OnCreate() final
    {
        if (s_Instance) {
            Object().Destroy();
            return;
        }
        s_Instance = static_cast<T*>(this);
        Object().KeepAcrossScenes();
        OnSetUp();
        DependencyController::SetLoaded(::ClassName<T>(), DependencyType::Global);
    }

    inline static Ref<T> s_Instance;
};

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
