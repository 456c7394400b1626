#include "game/menus/rooms/lobby_stage.h"

#include "engine/drawing/camera.h"

namespace Korvane {
namespace {
constexpr float CameraLowering = 2.4f;    // units of the world; the ground appears higher by this much
}

void LobbyStage::OnEnable()
{
    if (m_MenuSoldier)
        m_MenuSoldier->SetActive(false);
    if (const auto camera = Camera::Main())
        camera->SetOffset({0, -CameraLowering});
}

void LobbyStage::OnDisable()
{
    if (m_MenuSoldier)
        m_MenuSoldier->SetActive(true);
    if (const auto camera = Camera::Main())
        camera->SetOffset({});
}
}
