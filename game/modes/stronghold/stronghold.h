#pragma once

#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/stronghold/stronghold_forces.h"

class Image;
class Sprite;

namespace Korvane {
class StrongholdBase;

/// The HQ must stand until the last wave is beaten. One purse pays for everything: what is built, the bases on the way to the
/// enemy, and what the master orders. He decides; the others see how it stands.
class Stronghold : public WaveModeBase {
public:
    Stronghold();
    static Stronghold& Instance() { return static_cast<Stronghold&>(*GameModeBase::Instance()); }

    /// Who is on the display, and how he stands: the HQ first.
    struct StrongholdBaseGroup {
        Ref<StrongholdBase> Base;
        Ref<Image> BaseIcon, BaseLock;    // the second until it is bought
        Ref<Label> BaseText;
        Ref<Sprite> BaseIndicator;    // the players' flag over it, once it is bought
    };

    // Set by the scene.
    std::vector<StrongholdBaseGroup> m_BaseGroups;
    Ref<SceneObject> m_EnemySpawnPoint;
    Ref<Label> m_ResourcesText, m_WarningMessage;

    StrongholdForces& Forces() const { return *m_Forces; }
    int Resources() const { return m_Resources; }
    /// On the master. False: there isn't enough.
    bool Spend(int cost);
    /// One level of a command, on the master. False: there isn't enough.
    bool Order(StrongholdCommand command);
    /// From now on enemies come from there, and allies go there.
    void MoveFront(Vec2 enemySpawnPoint, Vec2 allyTarget);

    enum VehicleKind : size_t { HMGV, IFV, MBT, VehicleKindCount };
    BaseCharacterController& SpawnVehicle(VehicleKind kind, UnitTeam team, Vec2 place);

    Vec2 GetPlayerRespawnPoint(int playerID) const override { return GetPlayerSpawnPoint(playerID); }
    int GetPlayerRespawnTime() const override;

    bool HasState() const override { return true; }
    void WriteState(StateWriter& state) override { state.Write(m_Resources); }
    void ReadState(StateReader& state) override { SetResources(state.Read<int>()); }

private:
    enum class Warning : uint8_t { HQUnderAttack = 0, PlayerDown, BaseBreached };

    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    int GetWavesLeft() const override;
    bool IsEndless() const override;
    void OnWaveComplete() override;

    // The HQ, the bases and the players.
    void WatchHQ();
    void HandlePlayerDead();
    void ShowWarningMessage(Warning warning);
    Routine CoShowWarningMessage(std::string text);
    void ShowStatus(const StrongholdBaseGroup& group) const;
    void SetResources(int resources);
    void Earn(int resources) { SetResources(m_Resources + resources); }
    Routine CoGenerateResources();

    // The waves, on the master.
    Routine CoRunWaves();
    Routine CoSpawnInfantry(size_t phase, int count, float pause);
    Routine CoSpawnVehicles(VehicleKind kind, int count, float pause);
    void SpawnInfantry(size_t phase);

    Ref<StrongholdForces> m_Forces;
    RoutineHandle m_CoShowWarningMessage;
    double m_NextHQWarning = 0;    // game seconds
    int m_Resources = 0;
    bool m_WaveInProgress = false;
    int m_RemainKillForClear = 0;
    int m_AliveInfantry = 0, m_AliveVehicles[VehicleKindCount]{};
};
}
