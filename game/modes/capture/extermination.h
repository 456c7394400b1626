#pragma once

#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/design_records.h"

#include <array>

namespace Korvane {
/// Wave after wave comes for the headquarters, each phase with kinds of its own. Players who fall come back; the house
/// doesn't.
class Extermination : public WaveModeBase {
public:
    enum class Enemy : uint8_t { Basic, SpecialUnit, MicroBoss, MiniBoss, EliteSoldier, CyborgSoldier };
    static constexpr size_t EnemyKinds = 6;
    static constexpr int Phases = 4;

    // Set by the scene.
    Ref<SceneObject> m_HQSpawnPoint, m_EnemySpawnPoint, m_AllySpawnPoint;
    Ref<SceneObject> m_WarningPanel;
    Ref<Label> m_WarningMessage;

    Extermination();

    /// How many of a kind a wave has; the first is 1.
    static int GetSpawnCount(Enemy kind, int phase, int wave);

    int GetPlayerRespawnTime() const override;
    Vec2 GetPlayerRespawnPoint(int playerID) const override { return GetPlayerSpawnPoint(playerID); }

private:
    // extermination.cpp: the waves and the house
    void OnAwake() override;
    void OnGameStart() override;
    void SpawnHQ();
    void ShowWarningMessage();
    void SendWave() override;

    // extermination_units.cpp: who fights
    void CreateDesigns();
    UnitSpawnData DescribeEnemy(Enemy kind) const;
    BaseCharacterController& SpawnAllyUnit() const;
    void ProduceAllyUnits();
    Routine CoProduceAllyUnits(size_t kind);

    std::array<std::vector<PhaseSpecialUnitDesign>, EnemyKinds> m_Designs;    // of those who have a name
    int m_ProducedAllies[3] = {};                                             // alive: soldiers, and two kinds of vehicles
    int m_HidingWarning = 0;                                                  // the call that does it
};
}
