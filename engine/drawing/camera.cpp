#include "engine/drawing/camera.h"

#include <algorithm>

namespace {
constexpr float ScreenHeight = 1080;
float g_ScreenWidth = 1920;
std::vector<Ref<Camera>> g_Cameras;

Affine ViewFrom(Vec2 center, float height)
{
    const float scale = ScreenHeight / height;
    return {scale, 0, 0, scale, g_ScreenWidth / 2 - center.x * scale, ScreenHeight / 2 - center.y * scale};
}
}

Ref<Camera> Camera::Main() { return g_Cameras.empty() ? nullptr : g_Cameras.back(); }
void Camera::OnEnable() { g_Cameras.emplace_back(*this); }
void Camera::OnDisable() { std::erase(g_Cameras, this); }

Affine Camera::ToScreen(float distance) const
{
    return ViewFrom((Object().Position().xy() + m_Offset) * (1 - distance), m_Height);
}

Vec2 Camera::WorldToViewport(Vec2 point) const
{
    const Vec2 screen = WorldToScreen(point);
    return {screen.x / g_ScreenWidth, screen.y / ScreenHeight};
}

Vec2 Camera::ScreenToWorld(Vec2 point) const
{
    const Affine view = ToScreen();
    return {(point.x - view.tx) / view.a, (point.y - view.ty) / view.d};
}

Rect Camera::View() const { return {ScreenToWorld({0, 0}), ScreenToWorld({g_ScreenWidth, ScreenHeight})}; }
Affine Camera::DefaultView() { return ViewFrom({}, 11.25f); }
void Camera::SetScreenWidth(float width) { g_ScreenWidth = width; }
