#pragma once

#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"

namespace Korvane {
/// How an aircraft of a scene looks, and its motions. It is drawn behind those who fight there.
struct AircraftLook {
    const char* Drawing = "vehicles/transport_helicopter";
    const char* States = "helicopter";
    bool LooksLeft = false;
    float Size = 1;
    int Level = 24;    // within the scenery
};

/// One that lands at a place on the ground. Its first child is what the camera follows when somebody is aboard.
Ref<Animator> AddAircraft(SceneBuilder& scene, const char* name, Vec2 landing, const AircraftLook& look = {});

/// A floor far below everything: whoever is aboard stands there, unseen.
Ref<SceneObject> AddCabin(SceneBuilder& scene, float x);
}
