#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/capture_mode.h"

class Animator;
class Image;
class Label;

namespace Korvane {
/// Two tank armies with as many tickets each. Whatever dies costs its side some, and whoever holds fewer flags loses them by
/// the second. The side without any has lost.
class ArmoredStrike : public CaptureMode {
public:
    // Set by the scene.
    struct TicketPanel {
        Ref<Animator> Container;    // plays "Update" with each change
        Ref<Label> SideText, TicketText;
    };
    TicketPanel m_AllyPanel, m_EnemyPanel;
    std::vector<Ref<Image>> m_ControlStatusElements;    // one for each flag
    Ref<Animator> m_StartingSceneryHeloAnimator;

    ArmoredStrike() : CaptureMode(GameMode::ArmoredStrike) {}

    int GetPlayerRespawnTime() const override;
    int Tickets(UnitTeam team) const { return m_Tickets[team == UnitTeam::Enemy]; }
    /// On the master.
    void ReduceTickets(UnitTeam team, int tickets);
    /// Until the next ticket, for the side that holds so many flags less.
    static float GetBleedingSeconds(int lead, int capturePoints);

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    // armored_strike.cpp: the tickets
    void OnGameStart() override;
    void OnUpdate() override;
    void HandleCapturePoint(CapturePoint& point) override;
    void SyncCaptured() override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;
    void SetTickets(UnitTeam team, int tickets);
    Routine CoTicketBleeding();
    Routine CoPlaySceneryHelicopterTakeOffAnimation();

    // armored_strike_units.cpp: who fights
    void StartArmies();
    void Equip(UnitSpawnData& unit, FieldUnit gunner) const override;
    BaseCharacterController& SpawnUnit(UnitTeam team, Vec2 place);
    Routine CoSpawnStartingEnemyVehicles();
    Routine CoSpawnInfantryUnits();
    Routine CoSpawnVehicles(size_t kind);
    Routine CoSpawnAllyLightGunship();
    Routine CoSpawnAllyAndEnemyVehiclesAfterCaptured();

    int m_Tickets[2] = {};       // allies, enemies
    int m_AliveUnits[2] = {};    // allies, enemies: soldiers who walk
    bool m_LightGunshipDeployed = false;
};
}
