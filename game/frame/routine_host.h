#pragma once

#include "engine/scene/template.h"

namespace Korvane {
/// Runs routines for code that has no component of its own. They continue when the scene changes.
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
