// What is seen when a match is over, before its result.

#include "game/ai/humanoid_walker_controller.h"
#include "game/battle/display_effects.h"
#include "game/battle/falling_dark.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float CheerSeconds = 5;           // as long as a victory is shown
constexpr float FarthestGlance = 11;        // units: the player stays in the picture
constexpr float Chest = 0.5f, Above = 1;    // units over one who lies there
constexpr HumanoidAnimation Cheers[] = {HumanoidAnimation::EmotesRocky, HumanoidAnimation::EmotesFlex, HumanoidAnimation::EmotesHighReady};
}

/// Alone, nobody tells him that it is over: the picture does.
void GameModeBase::StageDeath()
{
    InGameUIManager::Instance().HideCharacterControls();
    PlayerCameraController::Instance().CloseIn();
    auto& dark = CreateObject("FallingDark");
    dark.SetPosition(PlayerController::Instance()->Object().Position() + Vec2{0, Chest});
    dark.Add<FallingDark>();
}

/// The last one who fell is seen by all, and whoever fought beside the player is as glad as he.
void GameModeBase::StageVictory()
{
    auto& units = InGameUnitManager::Instance();
    const auto player = PlayerController::Instance();
    const auto fallen = units.JustFallenEnemy();
    if (player && fallen && Distance(player->Object().Position(), *fallen) <= FarthestGlance)
        PlayerCameraController::Instance().GlanceAt(*fallen + Vec2{0, Above});
    InGameUIManager::Instance().Effects().ShowVictory();
    if (!units.SpawnedEnemies().empty())
        return;
    for (size_t next = 0; const auto& ally : units.SpawnedAllies()) {
        const auto comrade = ally ? ally->Get<HumanoidWalkerController>() : nullptr;
        if (!comrade)
            continue;
        comrade->Stun(CheerSeconds);    // he stands still meanwhile
        comrade->HumanoidAnimationController().PlayFullbodyAnimation(Cheers[next++ % std::size(Cheers)]);
    }
}
}
