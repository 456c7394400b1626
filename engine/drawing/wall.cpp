#include "engine/drawing/wall.h"

#include "engine/drawing/backdrop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"

namespace {
constexpr float Near = 0.3f;    // a backdrop's distance; those beyond are across the street

bool IsSolid(const Sprite& sprite, Vec2 place, float radius)
{
    return std::ranges::all_of(std::initializer_list<Vec2>{{0, 0}, {radius, 0}, {-radius, 0}, {0, radius}, {0, -radius}},
                               [&](Vec2 offset) { return sprite.Picture().IsSolid(sprite.Object().ToLocal(place + offset)); });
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
