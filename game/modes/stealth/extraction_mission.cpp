#include "game/modes/stealth/extraction_mission.h"

#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/passenger.h"
#include "game/player/player_camera_controller.h"

namespace Korvane {
namespace {
constexpr float LandingSeconds = 4, FlightSeconds = 5;
constexpr float FlightShake = 0.01f;    // strength of the camera shake
}

void ExtractionMission::OnAwake()
{
    StealthMission::OnAwake();
    Receive("PlayEndCutscene", &ExtractionMission::PlayEndCutscene, From::Master);
}

void ExtractionMission::OnGameStart()
{
    StealthMission::OnGameStart();
    m_ExtractionPointIndicator->GetInChildren<WorldLabel>()->SetText(LanguageManager::Data().game.ExtractionPoint);
}

Routine ExtractionMission::CoLand()
{
    m_ExtractionHeloAnimator->Object().SetActive(true);
    m_ExtractionHeloAnimator->Play("Landing");
    co_await Seconds(LandingSeconds);
    m_ExtractionPointIndicator->SetActive(false);
    m_EscapeTrigger->SetActive(true);
}

void ExtractionMission::PlayEndCutscene()
{
    m_HasTakenOff = true;
    m_EscapeTrigger->SetActive(false);
    Start(CoPlayEndCutscene());
}

/// Shows the flight with the helicopter, and then ends the match.
Routine ExtractionMission::CoPlayEndCutscene()
{
    const auto& hiddenPlace = *m_HidingDestination;
    Passenger::GetIn(hiddenPlace, *m_ExtractionHeloView);    // the player waits there, and only the camera follows the helicopter
    PlayerCameraController::Instance().m_RandomShake = FlightShake;
    m_ExtractionHeloAnimator->Play("TakeOff");
    co_await Seconds(FlightSeconds);
    co_await CoPlayFinalScene();
    if (IsMaster())
        GameClear();
}
}
