#include "content/scenes/aircraft.h"

#include "content/scenes/battle.h"
#include "content/templates/drawn_parts.h"
#include "engine/drawing/drawing.h"
#include "engine/motion/animator.h"
#include "engine/physics/collider.h"
#include "engine/physics/layers.h"
#include "engine/sound/audio_source.h"

namespace Korvane {
Ref<Animator> AddAircraft(SceneBuilder& scene, const char* name, Vec2 landing, const AircraftLook& look)
{
    auto& place = scene.Add(name);
    place.SetLocalPosition(landing);
    place.SetLocalScale({look.LooksLeft ? -look.Size : look.Size, look.Size});
    auto& aircraft = place.AddChild("Aircraft");
    const float wheels = -Drawing(look.Drawing).Bounds().Min.y;    // below its middle
    aircraft.SetLocalPosition({0, wheels});
    aircraft.AddChild("Camera").SetLocalPosition({0, Battle::CameraHeight - wheels});
    AddParts(aircraft, look.Drawing, DrawOrder::Scenery, look.Level);
    const auto rotor = aircraft.Add<AudioSource>();
    rotor->SetClip(Sound("HelicopterRotorSound"));
    rotor->SetLoops(true);
    rotor->SetPlayOnEnable(true);
    rotor->SetPlaced(true);
    return aircraft.Add<Animator>(look.States);
}

Ref<SceneObject> AddCabin(SceneBuilder& scene, float x)
{
    auto& floor = scene.Add("Cabin");
    floor.SetLocalPosition({x, -60});
    floor.SetLayer(Layers::Index("Ground"));
    floor.Add<BoxCollider>(Vec2{8, 1}, Vec2{0, -0.5f});
    return floor;
}
}
