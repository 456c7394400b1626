#pragma once

#include "content/templates/drawn_parts.h"
#include "engine/scene/properties.h"

namespace Korvane {
/// Draws a door that leads to another door of the level, the one that its property "to" names. The arrow above it points to that door.
inline void AddPassage(SceneObject& door, const Properties& properties, int level)
{
    AddParts(door, "props/passage", DrawOrder::Scenery, level);
    properties.Link("to", [&door](const SceneObject& other) {
        if (other.Position().x < door.Position().x)
            door.Child("Arrow").SetLocalScale({-1, 1});
    });
}
}
