#include "engine/drawing/wall.h"

#include "engine/core/screen.h"
#include "engine/drawing/backdrop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/sprite.h"

#include <algorithm>

namespace {
constexpr float Near = 0.3f;    // a backdrop's distance; those beyond are across the street

bool Covers(const Canvas& canvas, Vec2 point)
{
    const auto corner = [&](size_t i) -> const Canvas::Vertex& { return canvas.Vertices()[canvas.Indices()[i]]; };
    const auto side = [point](const Canvas::Vertex& from, const Canvas::Vertex& to) {
        return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
    };
    for (size_t i = 0; i < canvas.Indices().size(); i += 3) {
        const auto &a = corner(i), &b = corner(i + 1), &c = corner(i + 2);
        const auto [least, most] = std::minmax({side(a, b), side(b, c), side(c, a)});
        if (a.Tint >> 24 == 255 && (least >= 0) != (most <= 0))    // both are true of one without an area
            return true;
    }
    return false;
}

/// Draws it around the middle of a canvas that nobody sees.
bool IsSolid(const Sprite& sprite, Vec2 place, float radius)
{
    if (!sprite.Picture().Bounds().Contains(sprite.Object().ToLocal(place)))
        return false;    // most are
    constexpr float Scale = 100;    // screen units a unit
    const Vec2 middle = Screen::Size() * 0.5f, shift = middle - place * Scale;
    static Canvas canvas;    // kept for its memory
    canvas.Begin(1);
    canvas.SetView({Scale, 0, 0, Scale, shift.x, shift.y});
    sprite.Picture().Draw(canvas, sprite.Object().ToWorld(), {});
    const float reach = radius * Scale;
    return std::ranges::all_of(std::initializer_list<Vec2>{{0, 0}, {reach, 0}, {-reach, 0}, {0, reach}, {0, -reach}},
                               [&](Vec2 offset) { return Covers(canvas, middle + offset); });
}
}

std::optional<Wall> Wall::Behind(Vec2 place, float radius)
{
    const auto camera = Camera::Main();
    std::optional<Wall> wall;
    for (const auto& layer : Backdrop::All()) {
        if (!camera || wall || layer->m_Distance > Near)
            continue;
        // The layer lags behind the camera.
        const Vec2 there{place.x - camera->Object().Position().x * layer->m_Distance, place.y};
        for (const auto& sprite : layer->Object().AllInChildren<Sprite>()) {
            if (!wall && sprite->IsVisible() && IsSolid(*sprite, there, radius))
                wall = {sprite->Object(), there};
        }
    }
    return wall;
}
