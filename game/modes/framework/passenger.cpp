#include "game/modes/framework/passenger.h"

#include "engine/interface/label.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_input_manager.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/characters/burning.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/framework/muster.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/agility.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
void Passenger::GetIn(const SceneObject& cabin, SceneObject& seen)
{
    const auto& display = InGameUIManager::Instance();
    display.HideCharacterControls();
    display.HideRespawnIndicator();     // or the controls of the fallen would come back in flight
    display.HideSpectatorControls();    // all that he could watch sits in the cabin
    DisplayNotices::Instance().m_ObjectiveText->Object().Parent()->SetActive(false);    // until there is something new to do
    InGameInputManager::Instance().DisableAllInputs();
    auto& player = *PlayerController::Instance();
    player.Agility().StopLeap();    // else it ends beside the cabin's floor, and he falls to his death
    player.Teleport(cabin.Position());
    player.SetInvulnerable(CharacterCondition::BurningOption{}.BurningTime + 1);    // he may still burn, and a fire bites at its very end
    PlayerCameraController::Instance().m_Target = seen;
}

void Passenger::GetOut(Vec2 place)
{
    auto& player = *PlayerController::Instance();
    const auto& mode = *GameModeBase::Instance();
    player.Teleport(place);
    if (mode.Get<Muster>()->IsLate())
        player.Teleport(mode.GetPlayerRespawnPoint(Multiplayer::MultiplayerManager::PlayerID));
    PlayerCameraController::Instance().m_Target = player.Object().Child("CameraFollowTarget");
    InGameInputManager::Instance().EnableAllInputs();
    InGameUIManager::Instance().ShowCharacterControls();
}

bool Passenger::IsCabin(Vec2 place)
{
    constexpr float Cabins = -30;    // units
    return place.y <= Cabins;
}
}
