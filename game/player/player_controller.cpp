#include "game/player/player_controller.h"

namespace Korvane {
void PlayerController::OnInitialize()
{
    if (IsMine())
        s_Instance = *this;
    HumanoidBaseController::OnInitialize();
}

void PlayerController::Teleport(Vec3 position)
{
    Object().SetPosition(position);
    SyncTransform()->Teleport(position);
}
}
