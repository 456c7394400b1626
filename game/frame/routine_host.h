#pragma once

#include "engine/scene/template.h"

namespace Korvane {
/// Runs the routines of what has no object of its own, across all scenes.
class RoutineHost : public Component {
public:
    static RoutineHost& Instance()
    {
        if (!s_Instance) {
            auto& object = CreateObject("RoutineHost");
            object.KeepAcrossScenes();
            s_Instance = object.Add<RoutineHost>();
        }
        return *s_Instance;
    }

private:
    inline static Ref<RoutineHost> s_Instance;
};
}
