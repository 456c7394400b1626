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
constexpr Vec2 BombPlace{0, 2};    // from the ground below it
constexpr float DetonationSeconds = 0.25f, LastSeconds = 1;

// How much the camera trembles at the end.
constexpr float DetonationShake = 5, EchoShake = 1, EchoStep = 0.025f;
constexpr float EchoStepSeconds = 0.1f;
}

Sabotage::Sabotage()
    : ExtractionMission(GameMode::Sabotage, {.SpecialGuard = {Equipment::Hat_ArcticMilitaryHelmet, Equipment::Back_ArcticMilitaryBackpack},
                                             .Guard = {Equipment::Hat_ArcticMilitaryHelmet},
                                             .Reinforcement = {Equipment::Hat_ArcticMilitaryHelmet, Equipment::Back_ArcticMilitaryBackpack},
                                             .LoudEnemyWeapons = {Equipment::Weapon_M4A1Arctic, Equipment::Weapon_M14Arctic,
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
    SetInside(false);
    for (int i = 0; i < std::ssize(m_PlantBombInteractions); ++i) {
        if (IsFree(i))    // else a friend was there before this slow machine
            m_PlantBombInteractions[i]->OnInteracted().Add(
                this, [this, i](Interaction::Interactable&) { Send("ProcessBombDeploy", To::Master, i); });
    }
    for (const auto& door : Scenes::FindAll<Interaction::Transition>())
        door->OnInteracted().Add(this, [this, leadsInside = door->m_TransitionType == TransitionType::Entrance](
                                           Interaction::Interactable&) { SetInside(leadsInside); });
    ShowFirstObjective(ObjectiveTextType::Sabotage1, m_NumberOfBombsLeft);
}

void Sabotage::SetInside(bool isInside) const
{
    m_FactoryAmbientSound->SetActive(isInside);
    m_OutsideAmbientSound->SetActive(!isInside);
}

// The bombs.

bool Sabotage::IsFree(int spot) const { return spot >= 0 && spot < std::ssize(m_PlantBombInteractions) && m_PlantBombInteractions[spot]; }

/// Two friends may plant at once: the first one does.
void Sabotage::ProcessBombDeploy(int spot)
{
    if (IsFree(spot) && IsInReach(Caller(), m_PlantBombInteractions[spot]->Object().Position()))
        Send("SyncBombDeploy", To::All, spot);
}

void Sabotage::SyncBombDeploy(int spot)
{
    if (!IsFree(spot))
        return;
    const auto place = std::exchange(m_PlantBombInteractions[spot], nullptr);
    const Vec2 ground = place->Object().Position();
    place->Object().Destroy();
    InGamePoolManager::Instance().Get("C4_Side", ground + BombPlace);
    AudioManager::PlayDistanceSound(ground + BombPlace, Sound("PlantingBombSound"));
    if (--m_NumberOfBombsLeft > 0)
        return DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::Sabotage1, m_NumberOfBombsLeft);
    m_EscapeAvailable = true;
    Announce(&GameTexts::SabotageObjectiveText2, ObjectiveTextType::Sabotage2);
    Start(CoLand());
}

// The end of the factory.

Routine Sabotage::CoLookBack()
{
    auto& camera = PlayerCameraController::Instance();
    for (int i = 0; i < Bombs; ++i) {
        camera.m_RandomShake = DetonationShake;
        AudioManager::PlaySoundOneShot(Sound("BombDetonationSound"));
        co_await Seconds(DetonationSeconds);
    }
    for (float shake = EchoShake; shake >= 0; shake -= EchoStep) {
        camera.m_RandomShake = shake;
        co_await Seconds(EchoStepSeconds);
    }
    co_await Seconds(LastSeconds);
}
}
