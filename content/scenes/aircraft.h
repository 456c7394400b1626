#pragma once

#include "engine/motion/animator.h"
#include "engine/scene/scenes.h"

namespace Korvane {
/// The look and the animations of an aircraft, or of another vehicle that brings people.
struct AircraftLook {
    const char* Drawing = "vehicles/transport_helicopter";
    const char* States = "helicopter";    // state table of its animator: `content/motion/helicopter.states`
    const char* EngineSound = "HelicopterRotorSound";
    bool LooksLeft = false;
    float Size = 1;        // factor; 1 is the size of the drawing
    int DrawLevel = 24;    // drawing order among the scenery; a higher level is drawn over a lower one
};

/// Adds an aircraft that lands at this position, and returns the animator that lets it land and take off. The camera follows the
/// child "Camera" of the animator's object while the local player is on board.
Ref<Animator> AddAircraft(SceneBuilder& scene, const char* name, Vec2 landingPosition, const AircraftLook& look = {});

/// Adds a floor far below the ground, out of view. The characters of players stand there while the players are in a vehicle or hide.
Ref<SceneObject> AddHiddenFloor(SceneBuilder& scene, float x);
}
