#pragma once

#include "engine/sound/sound.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"

class Animator;
namespace Korvane {
class ColliderTrigger;
class MissionZones;

/// One of the few with a colour of his own.
struct TrainBoss : UnitDesign {
    float Damage = 0;             // 0: that of his weapon
    int StumbleResistance = 0;    // percent
};

/// What differs between two trains.
struct TrainDesign {
    GameMode Mode;
    std::span<const GameDifficultyPhase> Phases;    // one without weapons sends the dead
    int MostAhead, MostBehind;                      // at once
    float EscapeStep;                               // what each has more than the one before, once there is a way out
    Bounty Boss;                                    // beyond a plain kill
    TrainBoss (*MiniBoss)();                        // as this match's difficulty has him
    TrainBoss (*MicroBoss)();

    static const TrainDesign Soldiers, Dead;
};

/// A train that must not arrive. A helicopter puts the players down on its last wagon; they fight their way to the tank, plant a
/// charge, hold out, and leave from the engine.
class TrainMission : public GameModeBase {
public:
    struct MiniBossTriggerGroup {
        Ref<ColliderTrigger> Event;
        Ref<SceneObject> SpawnPosition;
    };

    // Set by the scene.
    Ref<SceneObject> m_PlayerStartingPosition, m_EscapePlayerPosition;    // aboard
    Ref<Animator> m_SpawnHelicopter, m_EscapeHelicopter;
    std::vector<MiniBossTriggerGroup> m_MiniBossTriggers;
    Ref<ColliderTrigger> m_BombPlantTrigger, m_EscapeTrigger;
    Ref<SceneObject> m_C4SpawnPoint;
    std::string m_SceneryC4Prefab;    // its pool
    Sound m_DetonateSound;

    explicit TrainMission(const TrainDesign& design) : GameModeBase(design.Mode), m_Design(design) {}
    std::optional<Vec2> GetObjective(Vec2 from) const override;
    /// Whoever has fallen before it takes off is aboard already.
    bool MayRespawn() const override { return !m_PlayerEscaped && GameModeBase::MayRespawn(); }

private:
    void OnAwake() override;
    void OnGameStart() override { Start(CoStartGame()); }
    Routine CoStartGame();
    void HandleTriggers();

    // The charge, and the way out.
    void PlantBombAndWaitUntilHelicopterArrivesInternal();
    Routine CoStartEscapeTimer();
    void ProcessEscapeTrigger() { m_PlayerEscaped = true; }
    Routine CoDetonate();

    // train_forces.cpp: the enemies, on the master
    Routine CoSpawnEnemies(bool ahead);
    std::vector<Vec2> GetSpawnPlaces(bool ahead) const;
    void DropAmmunition();
    void SpawnEnemy(Vec2 place, const GameDifficultyPhase& phase);
    void SpawnMicroBoss(Vec2 place);
    void SpawnMiniBoss(Vec2 place);
    UnitSpawnData Describe(Vec2 place) const;
    UnitSpawnData DescribeBoss(Vec2 place, const TrainBoss& design) const;
    void Strengthen(UnitSpawnData& unit);
    void SpawnBoss(const UnitSpawnData& unit);
    void HandleEnemyDead();

    const TrainDesign& m_Design;
    Ref<MissionZones> m_Zones;
    size_t m_CurrentPhase = 0;
    int m_CurrentNextPhaseToKill = 0, m_KilledInPhase = 0;    // so the first kill ends the first phase
    int m_SupplyKillCount = 45, m_KilledForSupply = 0;
    int m_EscapeEnemyEnhanceFactor = 0;
    bool m_BombPlanted = false, m_EscapeAvailable = false, m_PlayerEscaped = false;
};
}
