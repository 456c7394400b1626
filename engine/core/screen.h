#pragma once

#include "engine/core/math.h"

/// The size of the window in interface units. The window is always 1080 units high; its width follows from its shape. Positions
/// of controls and touches use these units and count from the lower left corner.
namespace Screen {
inline constexpr float Height = 1080;
float Width();
inline Vec2 Size() { return {Width(), Height}; }

/// Called when the size of the window has changed. `width` and `height` are in the units of mouse events, which may differ from pixels.
void SetWindowSize(int width, int height);
/// Converts a position in a mouse event, which counts from the upper left corner, to interface units.
Vec2 FromWindow(Vec2 position);
/// The reverse of `FromWindow`: converts a position in interface units to one in a mouse event.
Vec2 ToWindow(Vec2 position);
}
