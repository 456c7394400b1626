#pragma once

#include "game/kinds/modes.h"
#include "game/modes/capture/tarvex_mode_base.h"

namespace Korvane {
/// A mode with the rules of `TarvexModeBase`, in which the enemies are soldiers and vehicles.
class FrontLine : public TarvexModeBase {
public:
    FrontLine() : TarvexModeBase(GameMode::FrontLine) {}

private:
    void OnAwake() override;
    void OnAllyCapturePointCapture() override;
    BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 position) override;
    void HandleUnitDead(UnitTeam team) override;
    void HandleFieldUnitDead(FieldUnit unit, UnitTeam team) override;

    int m_SpawnEnemyHMGVKillCount = 40;    // the enemy gets an HMGV whenever this many more of its soldiers have died
    int m_SpawnEnemyIFVKillCount = 3;      // the enemy gets an IFV whenever this many more of its HMGVs were destroyed
    int m_DestroyedEnemyHMGVs = 0;
};

/// A battle of `TarvexModeBase` against zombies. Flags of the enemy have no garrisons, but giant zombies come.
class FrontLineZ : public TarvexModeBase {
public:
    FrontLineZ() : TarvexModeBase(GameMode::FrontLineZ) {}

private:
    void OnAwake() override;
    void OnAllyCapturePointCapture() override;
    BaseCharacterController& SpawnUnitConcrete(UnitTeam team, Vec2 position) override;
    Ref<BaseCharacterController> SpawnGunner(UnitTeam team, FieldUnit gunner, Vec2 position) override;
    VehicleBase& SpawnVehicle(UnitTeam team, FieldUnit vehicle, Vec2 position) override;
    void SpawnStartingSoldier(UnitTeam team, Vec2 position) override;
    void HandleUnitDead(UnitTeam team) override;
    BaseCharacterController& SpawnZombie(Vec2 position);
    void SpawnGiantZombie();

    int m_SpawnGiantZombieKillCount = 5;    // a giant comes whenever this many more zombies have died
};
}
