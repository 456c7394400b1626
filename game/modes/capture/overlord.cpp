#include "game/modes/capture/overlord.h"

#include "engine/core/random.h"
#include "game/frame/audio_manager.h"
#include "game/modes/capture/howitzer_controller.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr int AmmoBoxes = 4;    // and one more for each flag that is held

constexpr float ShortestMortarPause = 3, LongestMortarPause = 6, MortarFlight = 1.75f;      // seconds
constexpr float ShortestHowitzerPause = 2, LongestHowitzerPause = 4, HowitzerReload = 3;    // seconds
}

void Overlord::OnGameStart()
{
    Start(CoPlayRandomMortarSounds());
    for (const auto& howitzer : m_HowitzerControllers)
        Start(CoPlayRandomHowitzerScenery(howitzer));
    if (!IsMaster())
        return;
    StartArmies();
}

void Overlord::HandleCapturePoint(CapturePoint& point)
{
    const int held = CountCapturePoints(CaptureState::Ally);
    if (point.CaptureState() == CaptureState::Ally) {
        GiveCaptureScore();
        Send("SyncCaptured", To::All);
        CreateAmmoSupplyBox(held + AmmoBoxes);
    }
    UpdateObjectiveText();
    if (held >= static_cast<int>(CapturePoints().size()))
        GameClear();
}

void Overlord::SyncCaptured()
{
    CaptureMode::SyncCaptured();
    DropArmorAndMedikit();
}

// The guns behind, for ears and ground only.

Routine Overlord::CoPlayRandomMortarSounds()
{
    while (true) {
        co_await Seconds(EffectRandom::Float(ShortestMortarPause, LongestMortarPause));
        AudioManager::PlayIncomingMortarSound();
        co_await Seconds(MortarFlight);
        AudioManager::PlayExplosionSound();
        PlayerCameraController::Instance().SmallExplosionShake(PlayerController::Instance()->Object().Position());
    }
}

Routine Overlord::CoPlayRandomHowitzerScenery(Ref<HowitzerController> howitzer)
{
    while (true) {
        co_await Seconds(EffectRandom::Float(ShortestHowitzerPause, LongestHowitzerPause));
        howitzer->Fire();
        PlayerCameraController::Instance().SmallExplosionShake(howitzer->Object().Position());
        co_await Seconds(HowitzerReload);
    }
}
}
