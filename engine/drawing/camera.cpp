#include "engine/drawing/camera.h"

#include "engine/core/screen.h"

#include <algorithm>

namespace {
std::vector<Ref<Camera>> g_Cameras;

/// Returns the transform to the screen that shows `center` in the middle. `height` is the height of the visible part of the world.
Affine ViewAround(Vec2 center, float height)
{
    const float scale = Screen::Height / height;
    return {scale, 0, 0, scale, Screen::Width() / 2 - center.x * scale, Screen::Height / 2 - center.y * scale};
}
}

Ref<Camera> Camera::Main() { return g_Cameras.empty() ? nullptr : g_Cameras.back(); }
void Camera::OnEnable() { g_Cameras.emplace_back(*this); }
void Camera::OnDisable() { std::erase(g_Cameras, this); }

Affine Camera::ToScreen(float parallax) const
{
    // Distant layers only scroll slower sideways. Up and down all layers scroll alike, so that they keep the same horizon.
    const Vec2 center = Object().Position() + m_Offset;
    return ViewAround({center.x * (1 - parallax), center.y}, m_Height);
}

Vec2 Camera::ScreenToWorld(Vec2 point) const
{
    const Affine view = ToScreen();
    return {(point.x - view.tx) / view.a, (point.y - view.ty) / view.d};
}

Rect Camera::VisibleArea() const { return {ScreenToWorld({0, 0}), ScreenToWorld(Screen::Size())}; }
Affine Camera::DefaultToScreen() { return ViewAround({}, DefaultHeight); }
