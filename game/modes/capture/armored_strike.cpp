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
// One number for each difficulty, from `Easy` to `HellsHighway`.
constexpr int StartingTickets[] = {600, 800, 1000, 1200, 1200, 1200, 1200};
constexpr int PlayerDeadTickets[] = {50, 75, 100, 125, 150, 200, 300};

constexpr int SoldierTickets = 1;    // lost for each dead soldier or gunner
constexpr int GunnerTickets = 2;     // lost for each dead gunner, on top of `SoldierTickets`
constexpr int LonePlayerRespawnSeconds = 5;
constexpr int FlagsPerAmmoBox = 4;    // a capture brings each player one box for every four flags held, but at least one
constexpr Color AllyColor = Color::Hex(0x00c0ff), EnemyColor = Color::Hex(0xff0000);
constexpr float HelicopterTakeOffDelay = 1, HelicopterTakeOffSeconds = 7;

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
    return Multiplayer::MultiplayerManager::IsMultiplayer() ? GameModeBase::GetPlayerRespawnTime() : LonePlayerRespawnSeconds;
}

void ArmoredStrike::OnGameStart()
{
    const auto& texts = LanguageManager::Data().game;
    m_AllyPanel.SideText->SetText(texts.ally);
    m_EnemyPanel.SideText->SetText(texts.enemy);
    for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy})
        SetTickets(team, ByDifficulty(StartingTickets));
    Start(CoPlaySceneryHelicopterTakeOffAnimation());
    EnableLonePlayerRespawn();    // the match is only lost when the tickets run out
    if (!IsMaster())
        return;
    const auto handlePlayerDead = [this](PlayerController&) { ReduceTickets(UnitTeam::Ally, ByDifficulty(PlayerDeadTickets)); };
    InGameManager::Instance().OnPlayerDead().Add(this, handlePlayerDead);
    StartArmies();
    Start(CoTicketBleeding());    // the side with fewer flags loses tickets all the time
}

Routine ArmoredStrike::CoPlaySceneryHelicopterTakeOffAnimation()
{
    m_StartingSceneryHeloAnimator->Play("Landed");
    co_await Seconds(HelicopterTakeOffDelay);
    m_StartingSceneryHeloAnimator->CrossFade("TakeOff", Animator::WithinOneFrame);
    co_await Seconds(HelicopterTakeOffSeconds);
    m_StartingSceneryHeloAnimator->Object().SetActive(false);
}

/// Shows how many flags the players hold: if they hold three, the first three icons get a star and the color of the allies.
void ArmoredStrike::OnUpdate()
{
    const auto heldFlags = static_cast<size_t>(CountCapturePoints(CaptureState::Ally));
    for (size_t i = 0; i < m_ControlStatusElements.size(); ++i) {
        const bool isHeld = i < heldFlags;
        m_ControlStatusElements[i]->SetTint(isHeld ? AllyColor : EnemyColor);
        m_ControlStatusElements[i]->SetPicture(Drawing(isHeld ? "icons/control_flag_star" : "icons/control_flag"));
    }
}

/// Called on the master when a flag has changed sides. For a flag that the players have captured, sends vehicles, ammo and rewards.
void ArmoredStrike::HandleCapturePoint(CapturePoint& point)
{
    if (point.CaptureState() == CaptureState::Ally) {
        GiveCaptureScore();
        Start(CoSpawnAllyAndEnemyVehiclesAfterCaptured());
        Send("SyncCaptured", To::All);    // each player gets armor and a medikit
        const int boxes = std::max(CountCapturePoints(CaptureState::Ally) / FlagsPerAmmoBox, 1);
        CreateAmmoSupplyBox(boxes);    // this many for each player
    }
    UpdateObjectiveText();
}

void ArmoredStrike::SyncCaptured()
{
    CaptureMode::SyncCaptured();
    DropArmorAndMedikit();
}

void ArmoredStrike::SetTickets(UnitTeam team, int tickets)
{
    m_Tickets[IndexOf(team)] = tickets;
    const auto& panel = team == UnitTeam::Enemy ? m_EnemyPanel : m_AllyPanel;
    panel.TicketText->SetText(std::to_string(tickets));
    panel.NumberAnimator->CrossFade("Update", Animator::WithinOneFrame);
}

/// Runs on the master: takes tickets from a side. The match ends for all players when the side has none left.
void ArmoredStrike::ReduceTickets(UnitTeam team, int tickets)
{
    SetTickets(team, std::max(Tickets(team) - tickets, 0));
    if (Tickets(team) > 0 || IsGameOver())
        return;
    if (team == UnitTeam::Enemy)
        GameClear();    // on the master, it ends the match for the others, too
    else
        Send("MissionFail", To::All, MissionFailureType::OutOfTickets);
}

/// Returns the seconds after which the side with fewer flags loses its next ticket. `lead` is how many flags the other side has more.
float ArmoredStrike::GetTicketLossInterval(int lead, int flagCount)
{
    constexpr float IntervalForOneFlag = 2, IntervalForAllFlags = 0.25f;
    constexpr float ReductionPerFurtherFlag = 1.0f / 7;    // so a lead of eight flags takes a ticket every second
    if (lead >= flagCount)
        return IntervalForAllFlags;
    const int furtherFlags = lead - 1;
    return IntervalForOneFlag - ReductionPerFurtherFlag * static_cast<float>(furtherFlags);
}

/// Takes tickets one by one from the side that holds fewer flags. The more flags the other side is ahead, the faster.
Routine ArmoredStrike::CoTicketBleeding()
{
    while (!IsCleared()) {    // after a defeat, the battle goes on until the scene ends
        const int lead = CountCapturePoints(CaptureState::Ally) - CountCapturePoints(CaptureState::Enemy);
        const auto losingTeam = lead > 0 ? UnitTeam::Enemy : UnitTeam::Ally;
        if (lead != 0)    // with equal numbers of flags, neither side loses tickets
            ReduceTickets(losingTeam, 1);
        co_await Seconds(GetTicketLossInterval(std::abs(lead), static_cast<int>(CapturePoints().size())));
    }
}

void ArmoredStrike::HandleUnitDead(UnitTeam team)
{
    CaptureMode::HandleUnitDead(team);
    ReduceTickets(team, SoldierTickets);
}

void ArmoredStrike::HandleFieldUnitDead(FieldUnit unit, UnitTeam team)
{
    CaptureMode::HandleFieldUnitDead(unit, team);    // calls `HandleUnitDead` for gunners: they also cost `SoldierTickets`
    if (unit == FieldUnit::LightGunship)
        m_LightGunshipDeployed = false;    // `CoSpawnAllyLightGunship` sends the next one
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
        const int tickets = state.Read<int>();
        if (tickets != Tickets(team))
            SetTickets(team, tickets);
    }
}
}
