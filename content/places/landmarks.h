#pragma once

#include "content/places/lit_sprite.h"
#include "engine/scene/scenes.h"

namespace Korvane {
/// Large unique parts of the scenery, such as a lighthouse, a gate or the rooms of a tower. They show the players where they are.
namespace Landmarks {
constexpr int DrawLevel = 20;    // drawing level within `DrawOrder::Scenery`; what has a lower one is drawn behind the landmarks

/// Shows the drawing `landmarks/NAME` on an object. Two parts of the drawing are special: "front" is drawn in front of the characters;
/// "behind" covers all scenery behind the landmark, but not the weather.
///
/// A level can contain landmarks, too: objects with the template "Landmark" and the property "Drawing".
void Build(SceneObject& object, const std::string& name, const SceneryLight& light = {});
/// Adds the landmarks of a place to a scene. They are the same in all levels at this place.
void Add(SceneBuilder& scene, std::string_view place, const SceneryLight& light);
/// Returns the position of the rightmost landmark of a place, in units from the left edge of the level, or 0 if the place has none.
float RightmostX(std::string_view place);
}
}
