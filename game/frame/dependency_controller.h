#pragma once

#include "engine/core/class_name.h"
#include "engine/scene/routine.h"

#include <string>
#include <string_view>
#include <vector>

/// Who announced itself: a manager of the whole run, or a component of the current scene.
enum class DependencyType : int { Global = 0, Local = 1 };

/// The readiness registry. A manager announces itself under its short class name once it can be used; code that needs
/// it waits for that instead of assuming it. The entries of a scene go with the scene.
class DependencyController {
public:
    static void SetLoaded(std::string_view name, DependencyType type);
    static bool IsLoaded(std::string_view name);
    static bool AreLoaded(const std::vector<std::string>& names);
    template <class T>
    static bool IsLoaded()
    {
        return IsLoaded(ClassName<T>());
    }

    /// Costs no frame if all are there already.
    static Routine WaitUntilDependenciesLoaded(std::vector<std::string> names);
    template <class... T>
    static Routine WaitUntilLoaded()
    {
        return WaitUntilDependenciesLoaded({std::string(ClassName<T>())...});
    }
};
