#pragma once

#include "content/places/hour_sprite.h"

namespace Korvane {
/// The rooms of a tower are entered more than once, so each can be painted and furnished in several ways: its children
/// "look_1" and "look_2", of which the first one is seen until somebody switches.
namespace RoomLooks {
/// `name` is the landmark's drawing; nothing for one that isn't a room.
void Add(SceneObject& landmark, std::string_view name, const Hour& hour);
}
}
