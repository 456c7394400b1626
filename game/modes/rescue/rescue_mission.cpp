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
constexpr float SpecialEnemyDistance = 40;    // units before the foremost player
constexpr int FirstFinalReinforcement = 10;

// Seconds.
constexpr float NoticeSeconds = 2, QuietSeconds = 2, FirstAirSupport = 5, SecondStrike = 3;
constexpr float HoldNoticeSeconds = 3, ExtractionLandingSeconds = 3.35f, FlightSeconds = 5;

void ShowMission(const std::string& notice, ObjectiveTextType objective)
{
    auto& notices = DisplayNotices::Instance();
    notices.ShowNotifier(Color::Hex(0), notice, NoticeSeconds, false);
    notices.SetObjectiveTextLocal(objective, 0);
}

/// They don't all leave at once.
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

Routine RescueMission::CoStartGame()
{
    DisplayNotices::Instance().SetObjectiveTextLocal(ObjectiveTextType::PilotRescueMission1, 0);
    m_ReinforcementTimerText->SetText("");
    m_ReinforcementHelo->Object().SetActive(false);
    m_ExtractionOsprey->Object().SetActive(false);
    UpdateTriggerTexts();
    HandleTriggers();
    const Vec2 first = m_SceneryFirstTakeOffHelo1->Object().Parent()->Position();
    const Vec2 last = m_SceneryFirstTakeOffHelo3->Object().Parent()->Position();
    if (IsMaster()) {
        SpawnMember(FrontRifleman, first);
        SpawnMember(FrontMachineGunner, first);
        SpawnMember(RearRifleman, last + Vec2{1, 0});
        SpawnMember(Sniper, last);
    }
    for (const auto& helicopter : {m_SceneryFirstTakeOffHelo1, m_SceneryFirstTakeOffHelo2, m_SceneryFirstTakeOffHelo3})
        Start(CoPlayRandomTakeOffAnimation(helicopter));

    co_await Seconds(QuietSeconds);
    m_CoReinforcementTimer = Start(CoStartReinforcementTimer());
    if (!IsMaster())
        co_return;
    m_MaxEnemySpawnCount = Scaled::MaxSpawnCount(MaxEnemies);
    CallLater(FirstAirSupport, SpawnCloseAirSupport);
    SpawnStationaryUnits();
    co_await CoSpawnEnemies();
    co_await CoSpawnFinalAssaultEnemies();
}

/// The next zone, even before the last one opens: the players hold out where the aircraft will land.
std::optional<Vec2> RescueMission::GetObjective(Vec2) const
{
    for (const auto& zone : {m_SpawnAllyPilotTrigger, m_PilotFollowTrigger, m_CallExtractionHeloTrigger, m_EscapeTrigger}) {
        if (zone)
            return zone->Object().Position();
    }
    return std::nullopt;
}

// The zones.

void RescueMission::UpdateTriggerTexts() const
{
    const auto& texts = LanguageManager::Data().game;
    m_PilotFollowTrigger->GetInChildren<WorldLabel>()->SetText(texts.rescue);
    m_CallExtractionHeloTrigger->GetInChildren<WorldLabel>()->SetText(texts.requestExtraction);
    m_EscapeTrigger->GetInChildren<WorldLabel>()->SetText(texts.escape);
}

void RescueMission::HandleTriggers()
{
    m_CallExtractionHeloTrigger->Object().SetActive(false);
    m_EscapeTrigger->Object().SetActive(false);
    const auto tellAll = [this](const char* call) { return [this, call] { Send(call, To::All); }; };
    m_Zones->Watch(*m_SpawnAllyPilotTrigger, [this] { HandlePilotSpawnTrigger(); });
    m_Zones->Watch(*m_PilotFollowTrigger, tellAll("HandlePilotFollowTrigger"));
    for (const auto& zone : m_NextPhaseTriggers)
        m_Zones->Watch(*zone, [this] { HandleIncreasePhaseTrigger(); });
    m_Zones->Watch(*m_CallExtractionHeloTrigger, tellAll("HandleCallExtractionTrigger"));
    m_Zones->Watch(*m_EscapeTrigger, tellAll("HandleEscapeTrigger"));
}

void RescueMission::HandlePilotSpawnTrigger()
{
    SpawnMember(Pilot, m_AllyPilotSpawnPoint->Position());
    SpawnCloseAirSupport();
    CallLater(SecondStrike, SpawnCloseAirSupport);
}

void RescueMission::HandleIncreasePhaseTrigger()
{
    m_CurrentPhase = std::min(m_CurrentPhase + 1, m_Design.Phases.size() - 1);
    SpawnSpecialEnemy(GetForemostPlayerPosition() + Vec2{SpecialEnemyDistance, 0});
}

void RescueMission::HandlePilotFollowTrigger()
{
    ShowMission(LanguageManager::Data().game.pilotRescueMission2, ObjectiveTextType::PilotRescueMission2);
    m_FinalAssault = true;
    m_ReinforcementTime = ByDifficulty(m_Design.FinalAssaultReinforcementTimes, "Invalid Difficulty:");
    m_CurrentReinforcementTimer = FirstFinalReinforcement;
    m_CallExtractionHeloTrigger->Object().SetActive(true);
    AudioManager::PlayMusic(Sound("PilotRescueEscapeMusic"));
    if (m_Squad[Pilot])
        m_Squad[Pilot]->SetFollowingTarget(PlayerController::Instance().Get());
}

void RescueMission::HandleCallExtractionTrigger()
{
    m_EscapeHeloComing = true;
    m_CoExtraction = Start(CoStartExtractionPhase());
}

Routine RescueMission::CoStartExtractionPhase()
{
    const auto& texts = LanguageManager::Data().game;
    auto& notices = DisplayNotices::Instance();
    ShowMission(texts.pilotRescueMission3, ObjectiveTextType::PilotRescueMission3);
    co_await Seconds(HoldNoticeSeconds);
    for (int left = ByDifficulty(m_Design.HoldTimes); left >= 0; --left) {
        notices.ShowETAText(FormatText("{0}: {1} {2}", texts.eta, left, texts.seconds));
        co_await Seconds(1);
    }
    notices.ShowETAText(texts.readyForExtraction);
    notices.SetObjectiveTextLocal(ObjectiveTextType::ReadyForExtraction, 0);
    co_await Aircraft::CoLand(m_ExtractionOsprey, m_EscapeOspreyLandingPosition->Position(), ExtractionLandingSeconds);
    m_EscapeAvailable = true;
    if (m_EscapeTrigger)    // gone if this machine counts slower than that of a friend who is aboard already
        m_EscapeTrigger->Object().SetActive(true);
    notices.HideETAText();
    notices.SetObjectiveTextLocal(ObjectiveTextType::Escape, 0);
}

void RescueMission::HandleEscapeTrigger()
{
    m_Escaped = true;
    m_CoReinforcementTimer.Stop();    // nobody is left whom they could help
    m_ReinforcementTimerText->SetText("");
    m_CoExtraction.Stop();    // whoever came late still counts
    DisplayNotices::Instance().HideETAText();
    Start(CoEscape());
}

Routine RescueMission::CoEscape()
{
    const Vec2 aboard = m_EscapePlayerPosition->Position();
    for (const auto& member : m_Squad) {
        if (!member)
            continue;
        member->SetFollowingTarget(nullptr);
        member->Teleport(aboard);
    }
    Passenger::GetIn(*m_EscapePlayerPosition, *m_ExtractionOsprey->Object().Children().front());
    m_ExtractionOsprey->Object().SetActive(true);
    m_ExtractionOsprey->SetSpeed(1);
    m_ExtractionOsprey->Play("TakeOff");
    co_await Seconds(FlightSeconds);
    if (IsMaster())
        GameClear();
}
}
