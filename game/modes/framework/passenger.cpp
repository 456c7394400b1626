#include "game/modes/framework/passenger.h"

#include "engine/interface/label.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/burning.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/match_start_sync.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/agility.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
void Passenger::GetIn(const SceneObject& cabin, SceneObject& cameraTarget)
{
    const auto& display = InGameUIManager::Instance();
    display.HideCharacterControls();
    display.HideRespawnIndicator();     // after its countdown it would show the controls again
    display.HideSpectatorControls();    // the other players are in the cabin, too, where there is nothing to watch
    DisplayNotices::Instance().m_ObjectiveText->Object().Parent()->SetActive(false);    // shown again with the next objective
    InGameInputManager::Instance().DisableAllInputs();
    auto& player = *PlayerController::Instance();
    player.Agility().StopLeap();    // it could carry the player off the cabin's floor
    player.Teleport(cabin.Position());
    const float burningSeconds = CharacterCondition::BurningOption{}.BurningTime;
    player.SetInvulnerable(burningSeconds + 1);    // a player who burns must not die in the cabin
    PlayerCameraController::Instance().m_Target = cameraTarget;
}

void Passenger::GetOut(Vec2 position)
{
    auto& player = *PlayerController::Instance();
    const auto& mode = *GameModeBase::Instance();
    player.Teleport(position);
    if (mode.Get<MatchStartSync>()->HasLoadedLate()) {
        // Joins the other players, who may already be far away. If none is alive, `GetPlayerRespawnPoint` returns the player's own
        // position, which must be outside the cabin by now.
        player.Teleport(mode.GetPlayerRespawnPoint(Multiplayer::MultiplayerManager::PlayerID));
    }
    PlayerCameraController::Instance().m_Target = player.Object().Child("CameraFollowTarget");
    InGameInputManager::Instance().EnableAllInputs();
    InGameUIManager::Instance().ShowCharacterControls();
}

bool Passenger::IsRiding()
{
    const auto characterTarget = PlayerController::Instance()->Object().Find("CameraFollowTarget");
    return PlayerCameraController::Instance().m_Target != characterTarget;    // the camera follows the vehicle
}

bool Passenger::IsInCabin(Vec2 position)
{
    constexpr float MaxCabinHeight = -30;    // units; the ground of all levels is far above
    return position.y <= MaxCabinHeight;
}
}
