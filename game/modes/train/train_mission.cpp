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
constexpr int HoldTimes[] = {45, 60, 85, 90, 105, 120, 160};    // seconds, from `Easy` to `HellsHighway`
constexpr int SupplyKillsInHold = 60;

// Seconds.
constexpr float NoticeSeconds = 2, FlightSeconds = 10.5f, HelicopterStays = 5;
constexpr float FirstEnemies = 1, CalmAfterPlant = 3;
constexpr float ArrivalSeconds = 3.15f, EscapeSeconds = 4;

// How much the camera trembles.
constexpr float RollingShake = 0.01f, DetonationShake = 1, ShakeStep = 0.025f, ShakeStepSeconds = 0.1f;
constexpr float BlastReach = 9;    // units to both sides of what is seen
}

void TrainMission::OnAwake()
{
    Receive("PlantBombAndWaitUntilHelicopterArrivesInternal", &TrainMission::PlantBombAndWaitUntilHelicopterArrivesInternal, From::Master);
    Receive("ProcessEscapeTrigger", &TrainMission::ProcessEscapeTrigger, From::Master);
    m_Zones = Object().Add<MissionZones>();
}

Routine TrainMission::CoStartGame()
{
    auto& camera = PlayerCameraController::Instance();
    Passenger::GetIn(*m_PlayerStartingPosition, *m_SpawnHelicopter->Object().Children().front());
    m_SpawnHelicopter->Play("Play");
    camera.MoveInstantly();
    camera.SetDefaultShake(RollingShake);
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::TrainAssault1, 0);
    HandleTriggers();

    co_await Seconds(FlightSeconds);
    Vec2 place = m_SpawnHelicopter->Object().Child("Sprite/PlayerPosition").Position();
    if (Multiplayer::MultiplayerManager::IsMultiplayer())
        place.x += static_cast<float>(Multiplayer::MultiplayerManager::PlayerID);    // side by side
    Passenger::GetOut(place);
    CallLater(HelicopterStays, [this] { m_SpawnHelicopter->Object().Destroy(); });
    if (!IsMaster())
        co_return;
    co_await Seconds(FirstEnemies);
    co_await CoSpawnEnemies(true);
    co_await Seconds(CalmAfterPlant);
    co_await CoSpawnEnemies(false);
}

std::optional<Vec2> TrainMission::GetObjective(Vec2) const
{
    for (const auto& zone : {m_BombPlantTrigger, m_EscapeTrigger}) {
        if (zone)
            return zone->Object().IsActive() ? std::optional(zone->Object().Position()) : std::nullopt;
    }
    return std::nullopt;
}

void TrainMission::HandleTriggers()
{
    const auto& texts = LanguageManager::Data().game;
    m_BombPlantTrigger->GetInChildren<WorldLabel>()->SetText(texts.plantABomb);
    m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(texts.getIn);
    m_EscapeTrigger->Object().SetActive(false);
    m_EscapeHelicopter->Object().SetActive(false);
    for (const auto& [zone, place] : m_MiniBossTriggers)
        m_Zones->Watch(*zone, [this, place] { SpawnMiniBoss(place->Position()); });
    m_Zones->Watch(*m_BombPlantTrigger, [this] { Send("PlantBombAndWaitUntilHelicopterArrivesInternal", To::All); });
    m_Zones->Watch(*m_EscapeTrigger, [this] { Send("ProcessEscapeTrigger", To::All); });
}

// The charge, and the way out.

void TrainMission::PlantBombAndWaitUntilHelicopterArrivesInternal()
{
    m_SupplyKillCount = SupplyKillsInHold;
    m_BombPlanted = true;
    InGamePoolManager::Instance().Get(m_SceneryC4Prefab, m_C4SpawnPoint->Position());
    auto& notices = DisplayNotices::Instance();
    notices.SetObjectiveTextLocal(ObjectiveTextType::TrainAssault2, 0);
    notices.ShowNotifier(Color::Hex(0), LanguageManager::Data().game.trainAssaultMission2, NoticeSeconds, false);
    AudioManager::PlayMusic(PickSound("TrainAssaultHoldMusics"));
    Start(CoStartEscapeTimer());
}

Routine TrainMission::CoStartEscapeTimer()
{
    const auto& texts = LanguageManager::Data().game;
    auto& notices = DisplayNotices::Instance();
    // Whoever came late still counts when his friends leave.
    for (int left = ByDifficulty(HoldTimes); left >= 0 && !m_PlayerEscaped; --left) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, left, texts.seconds));
        co_await Seconds(1);
    }
    m_EscapeAvailable = true;
    notices.ShowETAText(texts.trainAssaultMissionText3);
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape, 0);
    m_EscapeHelicopter->Object().SetActive(true);
    m_EscapeHelicopter->Play("Start");
    co_await Seconds(ArrivalSeconds);
    if (m_EscapeTrigger)    // gone if this machine counts slower than that of a friend who is aboard already
        m_EscapeTrigger->Object().SetActive(true);

    co_await Until([this] { return m_PlayerEscaped; });
    notices.HideETAText();
    Passenger::GetIn(*m_EscapePlayerPosition, *m_EscapeHelicopter->Object().Children().front());
    m_EscapeHelicopter->Play("Escape");
    co_await Seconds(EscapeSeconds);
    co_await CoDetonate();
    GameClear();
}

/// All along what is seen of the train.
Routine TrainMission::CoDetonate()
{
    auto& camera = PlayerCameraController::Instance();
    AudioManager::PlaySoundOneShot(m_DetonateSound);
    for (float shake = DetonationShake; shake >= 0; shake -= ShakeStep) {
        camera.m_RandomShake = shake;
        const float middle = camera.Object().Position().x;
        InGamePoolManager::Instance().Get("Explosion", {middle + EffectRandom::Float(-BlastReach, BlastReach), EffectRandom::Float(0, 2)});
        co_await Seconds(ShakeStepSeconds);
    }
    camera.m_RandomShake = RollingShake;
}
}
