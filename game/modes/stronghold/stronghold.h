#pragma once

#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/stronghold/stronghold_forces.h"

class Image;
class Sprite;

namespace Korvane {
class StrongholdBase;

/// The players defend their headquarters (HQ) against waves of enemies. They earn resources, which they all share, and spend them on
/// buildings, on the bases between the HQ and the enemy, and on the commands of the master (`StrongholdCommand`).
class Stronghold : public WaveModeBase {
public:
    Stronghold();
    static Stronghold& Instance() { return *GameModeBase::Instance()->As<Stronghold>(); }

    /// A base and what the display shows of it.
    struct StrongholdBaseGroup {
        Ref<StrongholdBase> Base;
        Ref<Image> BaseIcon;
        Ref<Image> BaseLock;    // shown in place of `BaseIcon` until the players have bought the base
        Ref<Label> BaseText;
        Ref<Sprite> BaseIndicator;    // the players' flag over the base; hidden until they have bought it
    };

    // Set by the scene.
    std::vector<StrongholdBaseGroup> m_BaseGroups;    // the first one is the HQ
    Ref<SceneObject> m_EnemySpawnPoint;
    Ref<Label> m_ResourcesText, m_WarningMessage;

    StrongholdForces& Forces() const { return *m_Forces; }
    int Resources() const { return m_Resources; }
    /// Returns the resources as a text that begins with `name`. If they are negative, because players have died, returns the debt.
    std::string DescribeResources(const std::string& name) const;
    /// Takes `cost` from the resources. If there are fewer, takes nothing and returns false. Only the master calls it.
    bool TrySpend(int cost);
    /// Buys one level of a command. Returns false if there aren't enough resources. Only the master calls it.
    bool TryOrder(StrongholdCommand command);
    void MoveFront(Vec2 enemySpawnPoint, Vec2 allyTarget);

    Vec2 GetPlayerRespawnPoint(int playerID) const override { return GetPlayerSpawnPoint(playerID); }
    int GetPlayerRespawnTime() const override;

    void WriteState(StateWriter& state) override { state.Write(m_Resources); }
    void ReadState(StateReader& state) override { SetResources(state.Read<int>()); }

private:
    enum class Warning : uint8_t { HQUnderAttack = 0, PlayerDown, BaseBreached };

    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    void OnWaveComplete() override;

    void WatchHQ();
    void HandlePlayerDead();
    void ShowWarningMessage(Warning warning);
    std::string TextOf(Warning warning) const;
    Routine CoShowWarningMessage(std::string text);
    void ShowHealth(const StrongholdBaseGroup& hq) const;
    void ShowStatus(const StrongholdBaseGroup& group) const;
    void SetResources(int resources);
    void AddResources(int resources) { SetResources(m_Resources + resources); }
    Routine CoGenerateResources();

    // The waves. Only the master calls these functions.
    void OnBeforeWave() override;
    void SpawnWave() override;
    BaseCharacterController& SpawnInfantry();
    struct VehicleDesign;
    static const VehicleDesign Vehicles[3];
    BaseCharacterController& SpawnVehicle(const VehicleDesign& design);

    Ref<StrongholdForces> m_Forces;
    RoutineHandle m_CoShowWarningMessage;
    int m_Resources = 0;
};
}
