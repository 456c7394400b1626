#pragma once

#include "content/places/lit_sprite.h"

namespace Korvane {
/// The wall colors and furniture of landmarks that are rooms. Players visit the rooms of a tower several times, so these rooms have
/// two looks. Each look is a child of the landmark, "look_1" or "look_2". The first one is visible at the start; the mission can
/// switch to the other.
namespace RoomLooks {
/// Adds all looks to a landmark. Does nothing if the landmark isn't a room.
void Add(SceneObject& landmark, std::string_view landmarkName, const SceneryLight& light);
}
}
