/*
 * Converts between window and interface units, based on one stored window size.
 */
#include "engine/core/screen.h"

namespace {
Vec2 g_WindowSize{1920, 1080};
}

float Screen::Width() { return g_WindowSize.x * Height / g_WindowSize.y; }

void Screen::SetWindowSize(int width, int height)
{
    if (width > 0 && height > 0)    // a minimized window has no size
        g_WindowSize = {static_cast<float>(width), static_cast<float>(height)};
}

Vec2 Screen::FromWindow(Vec2 position) { return Vec2{position.x, g_WindowSize.y - position.y} * (Height / g_WindowSize.y); }

Vec2 Screen::ToWindow(Vec2 position)
{
    // Scaled before the flip, which needs window units: in a 1280x720 window, y 270 becomes 180,
    // then 540.
    const Vec2 scaled = position * (g_WindowSize.y / Height);
    return {scaled.x, g_WindowSize.y - scaled.y};
}
