#include "game/modes/capture/overlord.h"

#include "engine/core/random.h"
#include "game/frame/audio_manager.h"
#include "game/modes/capture/howitzer_controller.h"
#include "game/player/player_camera_controller.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
constexpr int BasicAmmoBoxes = 4;    // for each player after a capture, plus one for each flag that the players hold

// Seconds. The intervals and the time for aiming are random, between `Min...` and `Max...`.
constexpr float MinMortarInterval = 3, MaxMortarInterval = 6, MortarFlightTime = 1.75f;
constexpr float MinHowitzerAimTime = 2, MaxHowitzerAimTime = 4, HowitzerReloadTime = 3;
}

void Overlord::OnGameStart()
{
    // The noise of guns that hit nothing. Each machine plays it by itself.
    Start(CoPlayRandomMortarSounds());
    for (const auto& howitzer : m_HowitzerControllers)
        Start(CoPlayRandomHowitzerScenery(howitzer));
    if (IsMaster())
        StartArmies();
}

/// Runs on the master when a flag has changed sides. If the players have captured it, they get a reward. They win when they hold all flags.
void Overlord::HandleCapturePoint(CapturePoint& point)
{
    const int heldFlags = CountCapturePoints(CaptureState::Ally);
    if (point.CaptureState() == CaptureState::Ally) {
        GiveCaptureScore();
        Send("SyncCaptured", To::All);    // each player gets armor and a medikit
        const int boxesPerPlayer = heldFlags + BasicAmmoBoxes;
        CreateAmmoSupplyBox(boxesPerPlayer);
    }
    UpdateObjectiveText();
    if (heldFlags >= static_cast<int>(CapturePoints().size()))
        GameClear();
}

void Overlord::SyncCaptured()
{
    CaptureMode::SyncCaptured();
    DropArmorAndMedikit();
}

/// Plays the sounds of shells that fall out of sight, and shakes the camera. They do no damage.
Routine Overlord::CoPlayRandomMortarSounds()
{
    while (true) {
        co_await Seconds(EffectRandom::Float(MinMortarInterval, MaxMortarInterval));
        AudioManager::PlayIncomingMortarSound();
        co_await Seconds(MortarFlightTime);
        AudioManager::PlayExplosionSound();
        // As strong as if the shell had hit the player's position.
        PlayerCameraController::Instance().SmallExplosionShake(PlayerController::Instance()->Object().Position());
    }
}

/// Lets a howitzer in the background fire again and again. Its shots hit nothing; they only make noise and shake the camera.
Routine Overlord::CoPlayRandomHowitzerScenery(Ref<HowitzerController> howitzer)
{
    while (true) {
        co_await Seconds(EffectRandom::Float(MinHowitzerAimTime, MaxHowitzerAimTime));
        howitzer->Fire();
        PlayerCameraController::Instance().SmallExplosionShake(howitzer->Object().Position());
        co_await Seconds(HowitzerReloadTime);
    }
}
}
