#include "game/menus/rooms/lobby_stage.h"

#include "engine/drawing/camera.h"

namespace Korvane {
namespace {
constexpr float CameraLowering = 2.4f;    // units of the world; the lower the camera, the higher the ground appears on the screen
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
