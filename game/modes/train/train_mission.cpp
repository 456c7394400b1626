#include "game/modes/train/train_mission.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/motion/animator.h"
#include "engine/sound/sound_set.h"
#include "game/battle/display_notices.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/passenger.h"
#include "game/online/multiplayer_manager.h"
#include "game/player/player_camera_controller.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/mission_zones.h"

namespace Korvane {
namespace {
constexpr int HoldTimes[] = {45, 60, 85, 90, 105, 120, 160};    // seconds; one value for each difficulty, from `Easy` to `HellsHighway`
constexpr int HoldSupplyKillCount = 60;                         // kills from one supply drop to the next after the bomb is planted

constexpr float NoticeSeconds = 2;
constexpr Color NoticeBackground = Color::Hex(0x000000);

// These values are in seconds.
constexpr float FlightSeconds = 10.5f;     // until the players get out of the first helicopter
constexpr float HelicopterLifetime = 5;    // how long the first helicopter exists after that
constexpr float FirstEnemyDelay = 1;
constexpr float FinalAssaultDelay = 3;     // after the bomb is planted, before enemies come from behind the players
constexpr float ArrivalSeconds = 3.15f;    // how long the second helicopter needs to land
constexpr float EscapeSeconds = 4;         // from the take-off of the second helicopter to the detonation

// Strength of the camera shake.
constexpr float TrainShake = 0.01f;
constexpr float DetonationShake = 1;         // fades to 0
constexpr float ShakeFadeStep = 0.025f;      // taken off in each step
constexpr float ShakeFadeInterval = 0.1f;    // seconds between two steps

constexpr float MaxExplosionOffset = 9;    // units to the left and the right of the camera
}

void TrainMission::OnAwake()
{
    Receive("PlantBombAndWaitUntilHelicopterArrivesInternal", &TrainMission::PlantBombAndWaitUntilHelicopterArrivesInternal, From::Master);
    Receive("ProcessEscapeTrigger", &TrainMission::ProcessEscapeTrigger, From::Master);
    m_Zones = Object().Add<MissionZones>();
}

/// Brings the players to the train by helicopter. The master then spawns the enemies until the players escape.
Routine TrainMission::CoStartGame()
{
    auto& camera = PlayerCameraController::Instance();
    auto& cameraTarget = m_SpawnHelicopter->Object().Child("Camera");
    const auto& hiddenPlace = *m_PlayerStartingPosition;
    Passenger::GetIn(hiddenPlace, cameraTarget);    // the player waits there, and only the camera follows the helicopter
    m_SpawnHelicopter->Play("Play");
    camera.MoveInstantly();    // jumps to the helicopter instead of moving there smoothly
    camera.SetDefaultShake(TrainShake);
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TrainAssault1);
    HandleTriggers();    // prepares the zones that the players have to reach

    co_await Seconds(FlightSeconds);
    Vec2 exit = m_SpawnHelicopter->Object().Child("PlayerPosition").Position();
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        exit.x += static_cast<float>(Multiplayer::MultiplayerManager::PlayerID);    // the players land side by side
    Passenger::GetOut(exit);
    CallLater(HelicopterLifetime, [this] { m_SpawnHelicopter->Object().Destroy(); });
    if (!IsMaster())
        co_return;
    co_await Seconds(FirstEnemyDelay);
    co_await CoSpawnEnemies(Side::AheadOfPlayers);    // ends when the bomb is planted
    co_await Seconds(FinalAssaultDelay);
    co_await CoSpawnEnemies(Side::BehindPlayers);    // ends when the players escape
}

/// Tells `Autopilot` where to go: to the next zone that the players have to reach. Returns null while they have to hold out.
std::optional<Vec2> TrainMission::GetObjective(Vec2) const
{
    const auto& nextZone = m_BombPlantTrigger ? m_BombPlantTrigger : m_EscapeTrigger;
    if (!nextZone || !nextZone->Object().IsActive())
        return std::nullopt;
    return nextZone->Object().Position();
}

/// Labels the zones that the players have to reach, and sets what happens when the first player enters one.
void TrainMission::HandleTriggers()
{
    const auto& texts = LanguageManager::Data().game;
    m_BombPlantTrigger->GetInChildren<WorldLabel>()->SetText(texts.plantABomb);
    m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(texts.getIn);
    m_EscapeTrigger->Object().SetActive(false);
    m_EscapeHelicopter->Object().SetActive(false);
    // The master calls these functions when the first player enters the zone. Functions without `Send` only run there.
    for (const auto& [zone, spawnPoint] : m_MiniBossTriggers)
        m_Zones->AddZone(*zone, [this, spawnPoint] { SpawnMiniBoss(spawnPoint->Position()); });
    m_Zones->AddZone(*m_BombPlantTrigger, [this] { Send("PlantBombAndWaitUntilHelicopterArrivesInternal", To::All); });
    m_Zones->AddZone(*m_EscapeTrigger, [this] { Send("ProcessEscapeTrigger", To::All); });
}

/// Plants the bomb and starts the countdown to the escape. Runs on all machines when a player has reached the place for the bomb.
void TrainMission::PlantBombAndWaitUntilHelicopterArrivesInternal()
{
    m_SupplyKillCount = HoldSupplyKillCount;    // from now on, the players need more kills than before for each ammo drop
    m_BombPlanted = true;
    InGamePoolManager::Instance().Get(m_SceneryC4Prefab, m_C4SpawnPoint->Position());    // shows the bomb
    auto& notices = DisplayNotices::Instance();
    notices.SetObjectiveTextLocal(ObjectiveTextType::TrainAssault2);
    notices.ShowNotifier(NoticeBackground, LanguageManager::Data().game.trainAssaultMission2, NoticeSeconds, DisplayNotices::InGameTime);
    AudioManager::PlayMusic(PickSound("TrainAssaultHoldMusics"));
    Start(CoStartEscapeTimer());    // also shows the escape and ends the match
}

/// Counts down until the helicopter comes, waits until a player has reached it, shows the escape, and ends the match.
Routine TrainMission::CoStartEscapeTimer()
{
    const auto& texts = LanguageManager::Data().game;
    auto& notices = DisplayNotices::Instance();
    // If this player joined late, the others may escape before the countdown ends here.
    for (int secondsLeft = ByDifficulty(HoldTimes); secondsLeft >= 0 && !m_PlayerEscaped; --secondsLeft) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, secondsLeft, texts.seconds));
        co_await Seconds(1);
    }
    m_EscapeAvailable = true;                                    // from now on, new enemies are stronger and kills bring no more ammo
    notices.ShowAnnouncement(texts.trainAssaultMissionText3);    // tells the players to get in
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape);
    m_EscapeHelicopter->Object().SetActive(true);
    m_EscapeHelicopter->Play("Start");
    co_await Seconds(ArrivalSeconds);
    // On another machine, the zone may have opened earlier. It disappears on all machines when a player enters it.
    if (m_EscapeTrigger)
        m_EscapeTrigger->Object().SetActive(true);

    co_await Until([this] { return m_PlayerEscaped; });
    notices.HideETAText();    // hides the announcement to get in, which has replaced the ETA text
    co_await CoShowEscape();
    GameClear();    // each machine may call it: only the first call ends the match
}

/// Shows the flight with the helicopter and the explosion of the train.
Routine TrainMission::CoShowEscape()
{
    auto& cameraTarget = m_EscapeHelicopter->Object().Child("Camera");
    const auto& hiddenPlace = *m_EscapePlayerPosition;
    Passenger::GetIn(hiddenPlace, cameraTarget);    // the player waits there, and only the camera follows the helicopter
    m_EscapeHelicopter->Play("Escape");
    co_await Seconds(EscapeSeconds);
    co_await CoDetonate();
}

/// Lets the train explode along the part that the camera shows.
Routine TrainMission::CoDetonate()
{
    auto& camera = PlayerCameraController::Instance();
    AudioManager::PlaySoundOneShot(m_DetonateSound);
    for (float shake = DetonationShake; shake >= 0; shake -= ShakeFadeStep) {
        camera.m_RandomShake = shake;
        const float x = camera.Object().Position().x + EffectRandom::Float(-MaxExplosionOffset, MaxExplosionOffset);
        const float height = EffectRandom::Float(0, 2);
        InGamePoolManager::Instance().Get("Explosion", {x, height});
        co_await Seconds(ShakeFadeInterval);
    }
    camera.m_RandomShake = TrainShake;
}
}
