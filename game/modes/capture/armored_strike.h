#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/capture_mode.h"

class Animator;
class Image;
class Label;

namespace Korvane {
/// A battle of two tank armies with tickets. A side loses tickets for each of its units that dies, and all the time while it holds fewer
/// flags than the other side. The side that runs out of tickets has lost.
class ArmoredStrike : public CaptureMode {
public:
    // Set by the scene.
    struct TicketPanel {
        Ref<Animator> NumberAnimator;    // plays "Update" when the number changes
        Ref<Label> SideText, TicketText;
    };
    TicketPanel m_AllyPanel, m_EnemyPanel;
    std::vector<Ref<Image>> m_ControlStatusElements;    // one for each flag
    Ref<Animator> m_StartingSceneryHeloAnimator;

    ArmoredStrike() : CaptureMode(GameMode::ArmoredStrike) {}

    int GetPlayerRespawnTime() const override;
    int Tickets(UnitTeam team) const { return m_Tickets[IndexOf(team)]; }
    /// Takes tickets from a side, and ends the match if none are left. Only the master calls it.
    void ReduceTickets(UnitTeam team, int tickets);
    /// Returns the seconds after which the side with fewer flags loses its next ticket. `lead` is how many flags the other side has more,
    /// `flagCount` the number of all flags.
    static float GetTicketLossInterval(int lead, int flagCount);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    // armored_strike.cpp: flags and tickets
    void OnGameStart() override;
    void OnUpdate() override;
    void HandleCapturePoint(CapturePoint& point) override;
    void SyncCaptured() override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;
    void SetTickets(UnitTeam team, int tickets);
    Routine CoTicketBleeding();
    Routine CoPlaySceneryHelicopterTakeOffAnimation();

    // armored_strike_units.cpp: the units of both sides
    void StartArmies();
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    BaseCharacterController& SpawnUnit(UnitTeam team, Vec2 position);
    Routine CoSpawnStartingEnemyVehicles();
    Routine CoSpawnInfantryUnits();
    Routine CoProduceVehicles(size_t production);
    Routine CoSpawnAllyLightGunship();
    Routine CoSpawnAllyAndEnemyVehiclesAfterCaptured();

    int m_Tickets[2] = {};          // index: `IndexOf(team)`
    int m_AliveSoldiers[2] = {};    // index: `IndexOf(team)`; without the gunners
    bool m_LightGunshipDeployed = false;
};
}
