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
    static Stronghold& Instance() { return *GameModeBase::Instance()->As<Stronghold>(); }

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
    /// A line under that name, or a debt: fallen players may cost more than there is.
    std::string DescribeResources(const std::string& name) const;
    /// On the master. False: there isn't enough.
    bool Spend(int cost);
    /// One level of a command, on the master. False: there isn't enough.
    bool Order(StrongholdCommand command);
    /// From now on enemies come from there, and allies go there.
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
    void OnWaveNear() override;
    void SendWave() override;
    BaseCharacterController& SpawnInfantry();

    Ref<StrongholdForces> m_Forces;
    RoutineHandle m_CoShowWarningMessage;
    int m_Resources = 0;
};
}
