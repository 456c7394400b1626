// What the player sees between the end of a match and its result.

#include "game/ai/humanoid_walker_controller.h"
#include "game/battle/dark_vignette.h"
#include "game/battle/display_effects.h"
#include "game/battle/in_game_ui_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr float CheerSeconds = 5;           // how long the allied soldiers cheer: until the result is shown
constexpr float MaxDistanceToEnemy = 11;    // units; the camera shows an enemy only if the player stays in view
constexpr float HeightOverPlayer = 0.5f;    // units from the player's position up to the middle of the vignette
constexpr float HeightOverEnemy = 1;        // units from the killed enemy up to the point that the camera shows
constexpr HumanoidAnimation CheerAnimations[] = {HumanoidAnimation::EmotesRocky, HumanoidAnimation::EmotesFlex,
                                                 HumanoidAnimation::EmotesHighReady};

/// Makes the allied soldiers stand still and play one of the `CheerAnimations` each.
void LetAlliesCheer()
{
    size_t cheeringSoldiers = 0;
    for (const auto& ally : InGameUnitManager::Instance().SpawnedAllies()) {
        const auto soldier = ally ? ally->Get<HumanoidWalkerController>() : nullptr;
        if (!soldier)
            continue;
        soldier->Stun(CheerSeconds);    // so that the soldier stands still
        const auto& animation = CheerAnimations[cheeringSoldiers % std::size(CheerAnimations)];
        soldier->HumanoidAnimationController().PlayFullbodyAnimation(animation);
        ++cheeringSoldiers;
    }
}
}

/// Shows that the death of a lone player has ended the match: the camera comes closer and it gets dark around the player.
void GameModeBase::PlayDefeatEffects()
{
    InGameUIManager::Instance().HideCharacterControls();
    PlayerCameraController::Instance().ZoomInOnPlayer();
    auto& vignette = CreateObject("DefeatVignette");
    vignette.SetPosition(PlayerController::Instance()->Object().Position() + Vec2{0, HeightOverPlayer});
    vignette.Add<DarkVignette>();
}

/// Shows the victory. On the master, the camera also moves to the enemy who was killed last, if that was near the player, and the allied
/// soldiers cheer if no enemy is left.
void GameModeBase::PlayVictoryEffects()
{
    auto& units = InGameUnitManager::Instance();
    const auto player = PlayerController::Instance();
    const auto killedEnemy = units.FindRecentKillPosition();    // null on machines other than the master
    if (player && killedEnemy && Distance(player->Object().Position(), *killedEnemy) <= MaxDistanceToEnemy)
        PlayerCameraController::Instance().ZoomInBriefly(*killedEnemy + Vec2{0, HeightOverEnemy});
    InGameUIManager::Instance().Effects().ShowVictory();
    if (IsMaster() && units.SpawnedEnemies().empty())    // only the master has the list of the enemies
        LetAlliesCheer();
}
}
