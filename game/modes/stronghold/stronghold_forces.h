#pragma once

#include "engine/scene/component.h"
#include "game/modes/stronghold/stronghold_commands.h"

namespace Korvane {
class BaseCharacterController;
class HumanoidStationaryCharacterController;
class VehicleBase;

/// Creates the buildings and the allied units of a stronghold, and knows the levels of all commands. An upgrade improves the existing units
/// and all later ones. Only the master uses it, except for `m_HQ` and `Level`.
class StrongholdForces : public Component {
public:
    Ref<SceneObject> m_AllySpawnPoint;    // set by the scene
    Ref<BaseCharacterController> m_HQ;

    /// Returns how many levels of the command have been bought. Other machines than the master return 0, because only the master's player
    /// buys commands.
    int Level(StrongholdCommand command) const;
    /// Raises the level of the command by 1 and applies its effects.
    void IncreaseLevel(StrongholdCommand command);

    BaseCharacterController& CreateBarricade(Vec2 position);
    VehicleBase& CreateSentryGun(Vec2 position);
    VehicleBase& CreateRocketSentryGun(Vec2 position);
    HumanoidStationaryCharacterController& SpawnMachineGunner(Vec2 position);

    /// Starts the production of units, and the automatic repair of buildings. Units are only spawned while `isWaveRunning` returns true.
    void ProduceUnits(std::function<bool()> isWaveRunning);
    /// Restores the full armor of all machine gunners.
    void RepairMachineGunners();

private:
    void OnStart() override;

    enum Kind : size_t { Barricade, SentryGun, RocketSentryGun, MachineGunner, KindCount };
    struct Design;
    static const Design Designs[KindCount];

    /// Returns what all bought levels of an upgrade add to a value. `valueIndex` is the index in `CommandFacts::Numbers`, for
    /// upgrades with several numbers.
    float GetUpgradeBonus(StrongholdCommand command, size_t valueIndex = 0) const;
    struct UpgradeBonuses {
        float Health, Armor, RepairPerSecond, DamagePercent;
    };
    UpgradeBonuses GetUpgradeBonuses(Kind kind) const;
    void ApplyUpgrades(Kind kind, BaseCharacterController& unit) const;
    void AddUnit(Kind kind, BaseCharacterController& unit);
    VehicleBase& CreateGun(Kind kind, const char* name, float attackDistance, Vec2 position);
    void UpgradeHQ(StrongholdCommand command);
    void UpgradeUnits(Kind kind);
    Routine CoProduce(StrongholdCommand command, std::function<bool()> isWaveRunning);
    BaseCharacterController& Produce(StrongholdCommand command) const;
    Routine CoAutoRepair();

    std::map<StrongholdCommand, int> m_CommandLevels;
    std::map<StrongholdCommand, int> m_Produced;                     // number of living units that each command has produced
    std::vector<Ref<BaseCharacterController>> m_Units[KindCount];    // living units and buildings of each kind
};
}
