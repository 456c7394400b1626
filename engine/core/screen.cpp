#include "engine/core/screen.h"

namespace {
Vec2 g_Window{1920, 1080};
}

float Screen::Width() { return g_Window.x * Height / g_Window.y; }

void Screen::SetWindowSize(int width, int height)
{
    if (width > 0 && height > 0)    // a minimised window tells nothing
        g_Window = {static_cast<float>(width), static_cast<float>(height)};
}

Vec2 Screen::FromWindow(Vec2 place) { return Vec2{place.x, g_Window.y - place.y} * (Height / g_Window.y); }

Vec2 Screen::ToWindow(Vec2 point)
{
    const Vec2 place = point * (g_Window.y / Height);
    return {place.x, g_Window.y - place.y};
}
