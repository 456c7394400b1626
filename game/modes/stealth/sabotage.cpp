#include "game/modes/stealth/sabotage.h"

#include "engine/scene/scenes.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/player/interactor.h"
#include "game/player/player_camera_controller.h"
#include "game/scenery/mission_interactions.h"
#include "game/scenery/transition.h"

namespace Korvane {
namespace {
constexpr Vec2 BombOffset{0, 2};    // units from the position of the spot, which is on the ground

// The final scene, in which the bombs explode.
constexpr float DetonationInterval = 0.25f;    // seconds
constexpr float DetonationShake = 5;           // strength of the camera shake
constexpr float AftershockShake = 1;           // strength after the last bomb; it fades to 0
constexpr float ShakeFadeStep = 0.025f;        // taken off in each step
constexpr float ShakeFadeInterval = 0.1f;      // seconds between two steps
constexpr float SilenceSeconds = 1;            // after the camera has stopped shaking
}

Sabotage::Sabotage()
    : ExtractionMission(GameMode::Sabotage, {.SpecialGuard = {Equipment::Hat_ArcticMilitaryHelmet, Equipment::Back_ArcticMilitaryBackpack},
                                             .Guard = {Equipment::Hat_ArcticMilitaryHelmet},
                                             .Reinforcement = {Equipment::Hat_ArcticMilitaryHelmet, Equipment::Back_ArcticMilitaryBackpack},
                                             .ReinforcementWeapons = {Equipment::Weapon_M4A1Arctic, Equipment::Weapon_M14Arctic,
                                                                      Equipment::Weapon_EVOArctic, Equipment::Weapon_SCARHArctic}})
{
}

void Sabotage::OnAwake()
{
    ExtractionMission::OnAwake();
    ReceiveOnMaster("ProcessBombDeploy", &Sabotage::ProcessBombDeploy, From::Anyone);
    Receive("SyncBombDeploy", &Sabotage::SyncBombDeploy, From::Master);
}

void Sabotage::OnGameStart()
{
    ExtractionMission::OnGameStart();
    constexpr bool StartsInside = false;
    SetAmbientSound(StartsInside);
    for (int spot = 0; spot < std::ssize(m_PlantBombInteractions); ++spot) {
        if (!IsSpotFree(spot))
            continue;    // another player has planted a bomb there while this machine was loading
        const auto requestBomb = [this, spot](Interaction::Interactable&) { Send("ProcessBombDeploy", To::Master, spot); };
        m_PlantBombInteractions[spot]->OnInteracted().Add(this, requestBomb);
    }
    for (const auto& door : Scenes::FindAll<Interaction::Transition>()) {
        const bool leadsInside = door->m_TransitionType == TransitionType::Entrance;
        door->OnInteracted().Add(this, [this, leadsInside](Interaction::Interactable&) { SetAmbientSound(leadsInside); });
    }
    ShowFirstObjective(ObjectiveTextType::Sabotage1, m_NumberOfBombsLeft);
}

void Sabotage::SetAmbientSound(bool isInside) const
{
    m_FactoryAmbientSound->SetActive(isInside);
    m_OutsideAmbientSound->SetActive(!isInside);
}

bool Sabotage::IsSpotFree(int spot) const
{
    const bool exists = spot >= 0 && spot < std::ssize(m_PlantBombInteractions);
    return exists && m_PlantBombInteractions[spot];
}

/// Handles a player's request on the master. If two players plant a bomb at the same spot, only the first request counts.
void Sabotage::ProcessBombDeploy(int spot)
{
    if (IsSpotFree(spot) && IsInReach(Caller(), m_PlantBombInteractions[spot]->Object().Position()))
        Send("SyncBombDeploy", To::All, spot);
}

/// Shows a planted bomb. After the last one, the helicopter comes. Runs on all machines.
void Sabotage::SyncBombDeploy(int spot)
{
    if (!IsSpotFree(spot))
        return;
    const auto interaction = m_PlantBombInteractions[spot];
    m_PlantBombInteractions[spot] = nullptr;
    const Vec2 bombPosition = interaction->Object().Position() + BombOffset;
    interaction->Object().Destroy();
    InGamePoolManager::Instance().Get("C4_Side", bombPosition);    // shows the bomb
    AudioManager::PlayDistanceSound(bombPosition, Sound("PlantingBombSound"));
    --m_NumberOfBombsLeft;
    if (m_NumberOfBombsLeft > 0) {
        DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Sabotage1, m_NumberOfBombsLeft);
        return;
    }
    m_EscapeAvailable = true;    // also makes the enemy reinforcements come from the left, where the players now have to go
    AnnounceObjective({.Notice = &GameTexts::SabotageObjectiveText2, .Objective = ObjectiveTextType::Sabotage2});
    Start(CoLand());
}

/// Lets the bombs in the factory explode, which the players in the helicopter hear and feel.
Routine Sabotage::CoPlayFinalScene()
{
    auto& camera = PlayerCameraController::Instance();
    for (int i = 0; i < BombCount; ++i) {
        camera.m_RandomShake = DetonationShake;
        AudioManager::PlaySoundOneShot(Sound("BombDetonationSound"));
        co_await Seconds(DetonationInterval);
    }
    for (float shake = AftershockShake; shake >= 0; shake -= ShakeFadeStep) {
        camera.m_RandomShake = shake;
        co_await Seconds(ShakeFadeInterval);
    }
    co_await Seconds(SilenceSeconds);
}
}
