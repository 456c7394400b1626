#pragma once

#include "game/modes/defense/wave_mode_base.h"
#include "game/modes/framework/design_records.h"

#include <array>

namespace Korvane {
/// The players defend a headquarters against waves of enemies. Each phase of the match adds kinds of enemies. Players respawn; the match
/// is lost when the headquarters is destroyed.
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

    /// Returns the number of enemies of this kind in a wave. Phases count from 0, waves from 1.
    static int GetSpawnCount(Enemy kind, int phase, int wave);

    int GetPlayerRespawnTime() const override;
    Vec2 GetPlayerRespawnPoint(int playerID) const override { return GetPlayerSpawnPoint(playerID); }

private:
    // extermination.cpp: the waves and the headquarters
    void OnAwake() override;
    void OnGameStart() override;
    void SpawnHQ();
    void ShowWarningMessage();
    void SpawnWave() override;

    // extermination_units.cpp: the units of both sides
    void CreateDesigns();
    const PhaseSpecialUnitDesign& PickDesign(Enemy kind) const;
    UnitSpawnData DescribeEnemy(Enemy kind) const;
    BaseCharacterController& SpawnAllyUnit(Vec2 position) const;
    void ProduceAllyUnits();
    Routine CoProduceAllyUnits(size_t production);

    std::array<std::vector<PhaseSpecialUnitDesign>, EnemyKinds> m_Designs;    // index: `Enemy`; only for special units and bosses
    int m_LivingAllies[3] = {};                                               // how many units of each of the `AllyProductions` are alive
    int m_HideWarningCall = 0;                                                // for `CancelCall`: the delayed call that hides the warning
};
}
