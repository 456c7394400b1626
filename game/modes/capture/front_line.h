#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/tarvex_mode_base.h"

namespace Korvane {
/// The enemy's men and armour against the players'.
class FrontLine : public TarvexModeBase {
public:
    FrontLine() : TarvexModeBase(GameMode::FrontLine) {}

private:
    void OnAwake() override;
    void OnAllyCapturePointCapture() override;
    BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 place) override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;

    int m_SpawnEnemyHMGVKillCount = 40;    // men lost for each car that they send
    int m_SpawnEnemyIFVKillCount = 3;      // such cars lost for each heavier one
    int m_LostHMGVs = 0;                   // by the enemy
};

/// The same posts against the dead, who leave no garrisons behind. Every few of them wake a giant.
class FrontLineZ : public TarvexModeBase {
public:
    FrontLineZ() : TarvexModeBase(GameMode::FrontLineZ) {}

private:
    void OnAwake() override;
    void OnAllyCapturePointCapture() override;
    BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 place) override;
    void SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 place) override;
    VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 place) override;
    void SpawnStartingSoldier(UnitTeam team, Vec2 place) override;
    void HandleUnitDead(UnitTeam team) override;
    BaseCharacterController& SpawnZombie(Vec2 place);
    void SpawnGiantZombie();

    int m_SpawnGiantZombieKillCount = 5;    // of the dead for each giant
};
}
