#pragma once

#include "content/templates/drawn_parts.h"
#include "engine/scene/properties.h"

namespace Korvane {
/// Draws a door that leads to another door of the level, which the property "to" names. An arrow above the door shows on which side the
/// other door is.
inline void AddPassage(SceneObject& door, const Properties& properties, int level)
{
    AddParts(door, "props/passage", DrawOrder::Scenery, level);
    properties.Link("to", [&door](const SceneObject& destination) {
        if (destination.Position().x < door.Position().x)
            door.Child("Arrow").SetLocalScale({-1, 1});
    });
}
}
