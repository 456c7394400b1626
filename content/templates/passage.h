#pragma once

#include "content/templates/drawn_parts.h"
#include "engine/scene/properties.h"

namespace Korvane {
/// A door to another part of the level, to the one that its property "to" names. The arrow above it points there.
inline void AddPassage(SceneObject& door, const Properties& properties, int level)
{
    AddParts(door, "props/passage", DrawOrder::Scenery, level);
    properties.Link("to", [&door](const SceneObject& other) {
        if (other.Position().x < door.Position().x)
            door.Child("Arrow").SetLocalScale({-1, 1});
    });
}
}
