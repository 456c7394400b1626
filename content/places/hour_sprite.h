#pragma once

#include "engine/drawing/sprite.h"

/// Shows a drawing in the colour of the hour; its part "lights" shines as it was drawn.
inline void AddHourSprite(SceneObject& object, const std::string& name, DrawOrder order, int level, Color hour)
{
    const Drawing drawing(name);
    object.Add<Sprite>(Drawing(name + '#'), order, level)->SetTint(hour);
    if (drawing.HasPart("lights"))
        object.Add<Sprite>(Drawing(name + "#lights"), order, level);
}
