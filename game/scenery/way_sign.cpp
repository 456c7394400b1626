#include "game/scenery/way_sign.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/world_label.h"

namespace Korvane {
namespace {
constexpr float Margin = 2.4f;    // units between the sign and the edge of the view
}

void WaySign::OnStart() { m_Place = Object().Position(); }

/// Keeps the sign in view: above its place, or at the edge of the view with an arrow that points to the place.
void WaySign::OnLateFrame()
{
    const auto camera = Camera::Main();
    if (!camera)
        return;
    const Rect view = camera->VisibleArea();
    // The players can only walk to the place from the part of the level between `m_MinViewX` and `m_MaxViewX`.
    const bool isReachable = view.Center().x > m_MinViewX && view.Center().x < m_MaxViewX;
    Get<WorldLabel>()->SetVisible(isReachable);
    const float x = std::clamp(m_Place.x, view.Min.x + Margin, view.Max.x - Margin);
    Object().SetPosition({x, m_Place.y});
    const bool isOutOfView = x != m_Place.x;
    m_Arrow->SetActive(isReachable && isOutOfView);
    const float direction = x < m_Place.x ? 1.0f : -1.0f;    // -1 mirrors the arrow, so that it points to the left
    m_Arrow->SetLocalScale({direction, 1});
}
}
