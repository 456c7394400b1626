#include "game/scenery/way_sign.h"

#include "engine/drawing/camera.h"

namespace {
constexpr float Margin = 2.4f;    // units that stay free at the edge
}

void WaySign::OnStart() { m_Place = Object().Position(); }

void WaySign::OnLateFrame()
{
    const auto camera = Camera::Main();
    if (!camera)
        return;
    const Rect view = camera->View();
    const float x = std::clamp(m_Place.x, view.Min.x + Margin, view.Max.x - Margin);
    Object().SetPosition({x, m_Place.y});
    m_Arrow->SetActive(x != m_Place.x);
    m_Arrow->SetLocalScale({x < m_Place.x ? 1.0f : -1.0f, 1});
}
