#pragma once

#include "engine/scene/component.h"
#include "game/modes/stronghold/stronghold_commands.h"

namespace Korvane {
class HumanoidStationaryCharacterController;
class VehicleBase;

class BaseCharacterController;

/// What stands and fights for the stronghold, on the master: buildings, gunners, and whoever is in production. An upgrade
/// changes those who already fight, and all who come later.
class StrongholdForces : public Component {
public:
    Ref<SceneObject> m_AllySpawnPoint;    // set by the scene
    Ref<BaseCharacterController> m_HQ;

    int Level(StrongholdCommand command) const;
    /// One level more, with all that it does.
    void Raise(StrongholdCommand command);

    BaseCharacterController& CreateBarricade(Vec2 place);
    VehicleBase& CreateSentryGun(Vec2 place);
    VehicleBase& CreateRocketSentryGun(Vec2 place);
    HumanoidStationaryCharacterController& SpawnMachineGunner(Vec2 place);

    /// From the first wave on. Units come only while one is fought.
    void ProduceUnits(std::function<bool()> isFighting);
    /// What the armour of all gunners lost.
    void RepairMachineGunners();

private:
    void OnStart() override;

    enum Kind : size_t { Barricade, SentryGun, RocketSentryGun, MachineGunner, KindCount };
    struct Design;
    static const Design Designs[KindCount];

    /// What all levels of a command give together, by its number in the command's description.
    float GetUpgrade(StrongholdCommand command, size_t number) const;
    void Strengthen(Kind kind, BaseCharacterController& unit) const;
    void Keep(Kind kind, BaseCharacterController& unit);
    VehicleBase& CreateGun(Kind kind, const char* name, float reach, Vec2 place);
    void UpgradeHQ(StrongholdCommand command);
    Routine CoProduce(StrongholdCommand command, std::function<bool()> isFighting);
    BaseCharacterController& Produce(StrongholdCommand command) const;
    Routine CoAutoRepair();

    std::map<StrongholdCommand, int> m_CommandLevels;
    std::map<StrongholdCommand, int> m_Produced;                     // alive
    std::vector<Ref<BaseCharacterController>> m_Units[KindCount];    // the living
};
}
