#include "game/menus/rooms/lobby_stage.h"

#include "engine/drawing/camera.h"

namespace Korvane {
namespace {
constexpr float Rise = 2.4f;    // units of the world
}

void LobbyStage::OnEnable()
{
    if (m_OwnSoldier)
        m_OwnSoldier->SetActive(false);
    if (const auto camera = Camera::Main())
        camera->SetOffset({0, -Rise});
}

void LobbyStage::OnDisable()
{
    if (m_OwnSoldier)
        m_OwnSoldier->SetActive(true);
    if (const auto camera = Camera::Main())
        camera->SetOffset({});
}
}
