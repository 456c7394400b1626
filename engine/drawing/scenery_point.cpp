#include "engine/drawing/scenery_point.h"

#include "engine/drawing/backdrop.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/sprite.h"

namespace {
constexpr float MaxParallax = 0.3f;    // scenery with a higher `Backdrop::m_Parallax` is too far away for marks

/// Whether a sprite is opaque at a point, and at four points around it.
bool IsOpaqueAround(const Sprite& sprite, Vec2 point, float radius)
{
    return std::ranges::all_of(std::initializer_list<Vec2>{{0, 0}, {radius, 0}, {-radius, 0}, {0, radius}, {0, -radius}},
                               [&](Vec2 offset) { return sprite.Picture().IsOpaqueAt(sprite.Object().ToLocal(point + offset)); });
}
}

/// Finds the scenery that the camera shows behind a position, so that a mark such as blood can be left on it. Returns nothing if
/// there is none close enough, or if it isn't opaque up to `radius` around the point.
std::optional<SceneryPoint> SceneryPoint::FindBehind(Vec2 position, float radius)
{
    const auto camera = Camera::Main();
    if (!camera)
        return std::nullopt;
    for (const auto& backdrop : Backdrop::All()) {
        const bool isTooFarAway = backdrop->m_Parallax > MaxParallax;    // true for all layers except the nearest one
        if (isTooFarAway)
            continue;
        const float shift = camera->Object().Position().x * backdrop->m_Parallax;    // the camera shows the backdrop shifted by this
        const Vec2 positionInBackdrop{position.x - shift, position.y};
        for (const auto& sprite : backdrop->Object().AllInChildren<Sprite>()) {
            if (sprite->IsVisible() && IsOpaqueAround(*sprite, positionInBackdrop, radius))
                return SceneryPoint{sprite->Object(), positionInBackdrop};
        }
    }
    return std::nullopt;
}
