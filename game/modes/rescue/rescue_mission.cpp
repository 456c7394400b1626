#include "game/modes/rescue/rescue_mission.h"

#include "engine/core/random.h"
#include "engine/core/text_format.h"
#include "engine/drawing/world_label.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/ai/humanoid_following_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/audio_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/foremost_player.h"
#include "game/modes/framework/passenger.h"
#include "game/player/player_controller.h"
#include "game/scenery/aircraft.h"
#include "game/scenery/event_trigger.h"
#include "game/scenery/mission_zones.h"

namespace Korvane {
namespace {
constexpr int MaxEnemies = 20;
constexpr int FinalAssaultReinforcementDelay = 10;    // seconds from the start of the final assault until the players' squad is reinforced

constexpr float NoticeSeconds = 2;
constexpr Color NoticeBackground = Color::Hex(0x000000);

// These values are in seconds.
constexpr float FirstEnemyDelay = 2;
constexpr float FirstAirSupportDelay = 5;     // after the first enemies have appeared
constexpr float SecondAirSupportDelay = 3;    // between the two air strikes near the pilot
constexpr float HoldNoticeSeconds = 3;        // before the countdown to the extraction
constexpr float ExtractionLandingSeconds = 3.35f, FlightSeconds = 5;

void ShowNoticeAndObjective(const std::string& notice, ObjectiveTextType objective)
{
    auto& notices = DisplayNotices::Instance();
    notices.ShowNotifier(NoticeBackground, notice, NoticeSeconds, DisplayNotices::InGameTime);
    notices.SetObjectiveTextLocal(objective);
}

/// Lets a helicopter take off after a random delay, so that the three at the landing place don't leave at the same time.
Routine CoPlayRandomTakeOffAnimation(Ref<Animator> helicopter)
{
    helicopter->Play("Landed");
    co_await Seconds(EffectRandom::Float(0, 1));
    co_await Aircraft::CoLeave(helicopter);
}
}

void RescueMission::OnAwake()
{
    Receive("HandlePilotFollowTrigger", &RescueMission::HandlePilotFollowTrigger, From::Master);
    Receive("HandleCallExtractionTrigger", &RescueMission::HandleCallExtractionTrigger, From::Master);
    Receive("HandleEscapeTrigger", &RescueMission::HandleEscapeTrigger, From::Master);
    Receive("SpawnReinforcementHelo", &RescueMission::SpawnReinforcementHelo, From::Master);
    Receive("CreateSupplies", &RescueMission::CreateSupplies, From::Master);
    m_Zones = Object().Add<MissionZones>();
}

/// Prepares the level. On the master, also spawns the squad, and then the enemies until the end of the mission.
Routine RescueMission::CoStartGame()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::PilotRescueMission1);
    m_ReinforcementTimerText->SetText("");
    m_ReinforcementHelo->Object().SetActive(false);
    m_ExtractionOsprey->Object().SetActive(false);
    UpdateTriggerTexts();
    HandleTriggers();    // prepares the zones that the players have to reach
    if (IsMaster())
        SpawnSquad();
    for (const auto& helicopter : {m_SceneryFirstTakeOffHelo1, m_SceneryFirstTakeOffHelo2, m_SceneryFirstTakeOffHelo3})
        Start(CoPlayRandomTakeOffAnimation(helicopter));

    co_await Seconds(FirstEnemyDelay);
    m_CoReinforcementTimer = Start(CoStartReinforcementTimer());
    if (!IsMaster())
        co_return;
    m_MaxEnemySpawnCount = Scaled::MaxSpawnCount(MaxEnemies);
    CallLater(FirstAirSupportDelay, SpawnCloseAirSupport);
    SpawnStationaryUnits();
    co_await CoSpawnEnemies();                // ends with the beginning of the final assault
    co_await CoSpawnFinalAssaultEnemies();    // ends when the players escape
}

/// Spawns the squad beside the first and the last of the three helicopters that take off at the start of the mission. Soldiers who start in
/// the same place soon part, because each keeps another distance from the player.
void RescueMission::SpawnSquad()
{
    const Vec2 firstHelicopter = m_SceneryFirstTakeOffHelo1->Object().Parent()->Position();
    const Vec2 lastHelicopter = m_SceneryFirstTakeOffHelo3->Object().Parent()->Position();
    SpawnMember(FrontRifleman, firstHelicopter);
    SpawnMember(FrontMachineGunner, firstHelicopter);
    SpawnMember(RearRifleman, lastHelicopter + Vec2{1, 0});
    SpawnMember(Sniper, lastHelicopter);
}

/// Tells `Autopilot` where to go: to the next zone that the players have to reach.
std::optional<Vec2> RescueMission::GetObjective(Vec2) const
{
    for (const auto& zone : {m_SpawnAllyPilotTrigger, m_PilotFollowTrigger, m_CallExtractionHeloTrigger, m_EscapeTrigger}) {
        const bool isReached = !zone;    // a zone disappears when a player enters it
        if (!isReached)
            return zone->Object().Position();
    }
    return std::nullopt;
}

void RescueMission::UpdateTriggerTexts() const
{
    const auto& texts = LanguageManager::Data().game;
    m_PilotFollowTrigger->GetInChildren<WorldLabel>()->SetText(texts.rescue);
    m_CallExtractionHeloTrigger->GetInChildren<WorldLabel>()->SetText(texts.requestExtraction);
    m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(texts.escape);
}

/// Sets what happens when players reach the zones of the level.
void RescueMission::HandleTriggers()
{
    // These two zones open later.
    m_CallExtractionHeloTrigger->Object().SetActive(false);
    m_EscapeTrigger->Object().SetActive(false);
    // The master calls these functions when the first player enters the zone. Functions without `Send` only run there.
    m_Zones->AddZone(*m_SpawnAllyPilotTrigger, [this] { HandlePilotSpawnTrigger(); });
    m_Zones->AddZone(*m_PilotFollowTrigger, [this] { Send("HandlePilotFollowTrigger", To::All); });
    for (const auto& zone : m_NextPhaseTriggers)
        m_Zones->AddZone(*zone, [this] { HandleIncreasePhaseTrigger(); });
    m_Zones->AddZone(*m_CallExtractionHeloTrigger, [this] { Send("HandleCallExtractionTrigger", To::All); });
    m_Zones->AddZone(*m_EscapeTrigger, [this] { Send("HandleEscapeTrigger", To::All); });
}

/// Spawns the pilot, and lets two planes attack the enemies near him. Runs only on the master.
void RescueMission::HandlePilotSpawnTrigger()
{
    SpawnMember(Pilot, m_AllyPilotSpawnPoint->Position());
    SpawnCloseAirSupport();
    CallLater(SecondAirSupportDelay, SpawnCloseAirSupport);
}

/// Begins the final assault when the players have reached the pilot. Runs on all machines.
void RescueMission::HandlePilotFollowTrigger()
{
    ShowNoticeAndObjective(LanguageManager::Data().game.pilotRescueMission2, ObjectiveTextType::PilotRescueMission2);
    m_FinalAssault = true;
    const int secondsBetweenReinforcements = SecondsForThisDifficulty(m_Design.FinalAssaultReinforcementTimes);
    m_ReinforcementTime = secondsBetweenReinforcements;
    m_CurrentReinforcementTimer = FinalAssaultReinforcementDelay;    // changes the countdown that is running now
    m_CallExtractionHeloTrigger->Object().SetActive(true);
    AudioManager::PlayMusic(Sound("PilotRescueEscapeMusic"));
    if (m_Squad[Pilot])    // only the master has a squad, so the pilot follows the master's player
        m_Squad[Pilot]->SetFollowingTarget(PlayerController::Instance().Get());
}

void RescueMission::HandleCallExtractionTrigger()
{
    m_EscapeHeloComing = true;
    m_CoExtraction = Start(CoStartExtractionPhase());
}

/// Counts down, lets the extraction aircraft land, and opens the zone in which the players get in.
Routine RescueMission::CoStartExtractionPhase()
{
    const auto& texts = LanguageManager::Data().game;
    auto& notices = DisplayNotices::Instance();
    ShowNoticeAndObjective(texts.pilotRescueMission3, ObjectiveTextType::PilotRescueMission3);
    co_await Seconds(HoldNoticeSeconds);
    for (int secondsLeft = ByDifficulty(m_Design.HoldTimes); secondsLeft >= 0; --secondsLeft) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, secondsLeft, texts.seconds));
        co_await Seconds(1);
    }
    notices.ShowAnnouncement(texts.readyForExtraction);
    notices.SetObjectiveTextLocal(ObjectiveTextType::ReadyForExtraction);
    co_await Aircraft::CoLand(m_ExtractionOsprey, m_EscapeOspreyLandingPosition->Position(), ExtractionLandingSeconds);
    m_EscapeAvailable = true;
    // On another machine, the zone may have opened earlier. It disappears on all machines when a player enters it.
    if (m_EscapeTrigger)
        m_EscapeTrigger->Object().SetActive(true);
    notices.HideETAText();    // also hides the announcement, which is on the same line
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape);
}

/// Begins the escape. Runs on all machines when a player has entered the zone at the landed aircraft.
void RescueMission::HandleEscapeTrigger()
{
    m_Escaped = true;
    m_CoReinforcementTimer.Stop();
    m_ReinforcementTimerText->SetText("");
    m_CoExtraction.Stop();    // may still run if this player joined late
    DisplayNotices::Instance().HideETAText();
    Start(CoEscape());
}

/// Moves the players and the squad into the aircraft, shows the take-off, and ends the match.
Routine RescueMission::CoEscape()
{
    const auto& hiddenPlace = *m_EscapePlayerPosition;
    for (const auto& member : m_Squad) {
        if (!member)
            continue;    // the soldier is dead, or this machine isn't the master: only the master fills `m_Squad`
        member->SetFollowingTarget(nullptr);
        member->Teleport(hiddenPlace.Position());
    }
    auto& cameraTarget = m_ExtractionOsprey->Object().Child("Camera");
    Passenger::GetIn(hiddenPlace, cameraTarget);    // the player waits there, and only the camera follows the aircraft
    // If this player joined late, the aircraft may still be hidden here, or landing at another speed.
    m_ExtractionOsprey->Object().SetActive(true);
    m_ExtractionOsprey->SetSpeed(1);
    m_ExtractionOsprey->Play("TakeOff");
    co_await Seconds(FlightSeconds);
    if (IsMaster())
        GameClear();
}
}
