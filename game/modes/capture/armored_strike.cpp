#include "game/modes/capture/armored_strike.h"

#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
namespace {
// From `Easy` to `HellsHighway`.
constexpr int StartingTickets[] = {600, 800, 1000, 1200, 1200, 1200, 1200};
constexpr int PlayerDeadTickets[] = {50, 75, 100, 125, 150, 200, 300};

constexpr int SoldierTickets = 1, GunnerTickets = 2;    // a gunner is a soldier too
constexpr int PlayerReturnSeconds = 5;
constexpr float AllFlagsBleedingSeconds = 0.25f;
constexpr int FlagsForAmmoBox = 4;
constexpr Color AllyColor = Color::Hex(0x00c0ff), EnemyColor = Color::Hex(0xff0000);
constexpr float HelicopterRestSeconds = 1, HelicopterSeconds = 7, Blend = 0.01f;

int GetVehicleTickets(FieldUnit vehicle)
{
    switch (vehicle) {
    case FieldUnit::HMGV: return 2;
    case FieldUnit::IFV: return 3;
    default: return 5;
    }
}
}

int ArmoredStrike::GetPlayerRespawnTime() const
{
    return Multiplayer::MultiplayerManager::IsMultiplayer() ? GameModeBase::GetPlayerRespawnTime() : PlayerReturnSeconds;
}

void ArmoredStrike::OnGameStart()
{
    const auto& texts = LanguageManager::Data().game;
    m_AllyPanel.SideText->SetText(texts.ally);
    m_EnemyPanel.SideText->SetText(texts.enemy);
    for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy})
        SetTickets(team, ByDifficulty(StartingTickets));
    Start(CoPlaySceneryHelicopterTakeOffAnimation());
    LetLonePlayerReturn();
    if (!IsMaster())
        return;
    InGameManager::Instance().OnPlayerDead().Add(
        this, [this](PlayerController&) { ReduceTickets(UnitTeam::Ally, ByDifficulty(PlayerDeadTickets)); });
    StartArmies();
    Start(CoTicketBleeding());
}

Routine ArmoredStrike::CoPlaySceneryHelicopterTakeOffAnimation()
{
    m_StartingSceneryHeloAnimator->Play("Landed");
    co_await Seconds(HelicopterRestSeconds);
    m_StartingSceneryHeloAnimator->CrossFade("TakeOff", Blend);
    co_await Seconds(HelicopterSeconds);
    m_StartingSceneryHeloAnimator->Object().SetActive(false);
}

// The flags.

/// As many as the players hold, from the left.
void ArmoredStrike::OnUpdate()
{
    const auto held = static_cast<size_t>(CountCapturePoints(CaptureState::Ally));
    for (size_t i = 0; i < m_ControlStatusElements.size(); ++i) {
        m_ControlStatusElements[i]->SetTint(i < held ? AllyColor : EnemyColor);
        m_ControlStatusElements[i]->SetPicture(Drawing(i < held ? "icons/control_flag_star" : "icons/control_flag"));
    }
}

void ArmoredStrike::HandleCapturePoint(CapturePoint& point)
{
    if (point.CaptureState() == CaptureState::Ally) {
        GiveCaptureScore();
        Start(CoSpawnAllyAndEnemyVehiclesAfterCaptured());
        Send("SyncCaptured", To::All);
        CreateAmmoSupplyBox(std::max(CountCapturePoints(CaptureState::Ally) / FlagsForAmmoBox, 1));
    }
    UpdateObjectiveText();
}

void ArmoredStrike::SyncCaptured()
{
    CaptureMode::SyncCaptured();
    DropArmorAndMedikit();
}

// The tickets.

void ArmoredStrike::SetTickets(UnitTeam team, int tickets)
{
    m_Tickets[team == UnitTeam::Enemy] = tickets;
    const auto& panel = team == UnitTeam::Enemy ? m_EnemyPanel : m_AllyPanel;
    panel.TicketText->SetText(std::to_string(tickets));
    panel.Container->CrossFade("Update", Blend);
}

void ArmoredStrike::ReduceTickets(UnitTeam team, int tickets)
{
    SetTickets(team, std::max(Tickets(team) - tickets, 0));
    if (Tickets(team) > 0)
        return;
    if (team == UnitTeam::Enemy)
        GameClear();
    else if (!IsGameOver())
        Send("MissionFail", To::All, MissionFailureType::OutOfTickets);
}

float ArmoredStrike::GetBleedingSeconds(int lead, int capturePoints)
{
    constexpr float seconds = 2, step = 1.0f / 7;    // with a lead of 1, and less for each more
    return lead >= capturePoints ? AllFlagsBleedingSeconds : seconds - step * static_cast<float>(lead - 1);
}

Routine ArmoredStrike::CoTicketBleeding()
{
    while (!Clear()) {
        const int lead = CountCapturePoints(CaptureState::Ally) - CountCapturePoints(CaptureState::Enemy);
        if (lead != 0)
            ReduceTickets(lead > 0 ? UnitTeam::Enemy : UnitTeam::Ally, 1);
        co_await Seconds(GetBleedingSeconds(std::abs(lead), static_cast<int>(CapturePoints().size())));
    }
}

void ArmoredStrike::HandleUnitDead(UnitTeam team)
{
    CaptureMode::HandleUnitDead(team);
    ReduceTickets(team, SoldierTickets);
}

void ArmoredStrike::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    CaptureMode::HandleFieldUnitDead(unit, team);
    if (unit == FieldUnit::LightGunship)
        m_LightGunshipDeployed = false;
    ReduceTickets(team, FieldUnits::IsGunner(unit) ? GunnerTickets : GetVehicleTickets(unit));
}

void ArmoredStrike::WriteState(StateWriter& state)
{
    for (const int tickets : m_Tickets)
        state.Write(tickets);
}

void ArmoredStrike::ReadState(StateReader& state)
{
    for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
        if (const int tickets = state.Read<int>(); tickets != Tickets(team))
            SetTickets(team, tickets);
    }
}
}
