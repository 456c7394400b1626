#pragma once

#include "engine/core/math.h"

/// The window in the units of the interface: always 1080 high, as wide as its shape asks. Controls, touches and stored
/// positions share them, from the lower left corner.
namespace Screen {
inline constexpr float Height = 1080;
float Width();
inline Vec2 Size() { return {Width(), Height}; }

/// For the window: how large it is, in the units in which it tells where the mouse is.
void SetWindowSize(int width, int height);
/// From a place in the window, counted from its upper left corner.
Vec2 FromWindow(Vec2 place);
Vec2 ToWindow(Vec2 point);
}
