#include "content/scenes/aircraft.h"

#include "content/scenes/battle.h"
#include "content/templates/drawn_parts.h"
#include "engine/drawing/drawing.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/sound/audio_source.h"

namespace Korvane {
/// Adds an aircraft that lands at this position. Returns the animator that lets it land and take off.
Ref<Animator> AddAircraft(SceneBuilder& scene, const char* name, Vec2 landingPosition, const AircraftLook& look)
{
    auto& landingPoint = scene.Add(name);
    landingPoint.SetLocalPosition(landingPosition);
    landingPoint.SetLocalScale({look.LooksLeft ? -look.Size : look.Size, look.Size});    // a negative width mirrors the aircraft
    auto& aircraft = landingPoint.AddChild("Aircraft");
    const float originHeight = -Drawing(look.Drawing).Bounds().Min.y;    // height of the drawing's origin above its lower edge
    aircraft.SetLocalPosition({0, originHeight});
    auto& cameraTarget = aircraft.AddChild("Camera");    // the camera follows it while the local player is on board
    cameraTarget.SetLocalPosition({0, Battle::CameraHeight - originHeight});
    AddParts(aircraft, look.Drawing, DrawOrder::Scenery, look.DrawLevel);
    const auto engineSound = aircraft.Add<AudioSource>();
    engineSound->SetClip(Sound(look.EngineSound));
    engineSound->SetLoops(true);
    engineSound->SetPlayOnEnable(true);
    engineSound->SetPositional(true);
    return aircraft.Add<Animator>(look.States);
}

/// Adds a floor far below the ground, out of view. The characters of players stand there while the players are in a vehicle or hide.
Ref<SceneObject> AddHiddenFloor(SceneBuilder& scene, float x)
{
    auto& floor = scene.Add("Cabin");
    constexpr float Height = -60;    // units
    floor.SetLocalPosition({x, Height});
    floor.SetLayer(Layers::Index("Ground"));
    const Vec2 size{8, 1};
    const Vec2 middle{0, -0.5f};    // puts the upper side, on which the characters stand, at the height of the object
    floor.Add<BoxCollider>(size, middle);
    return floor;
}
}
