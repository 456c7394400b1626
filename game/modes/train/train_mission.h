#pragma once

#include "engine/sound/sound.h"
#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"

class Animator;
namespace Korvane {
class ColliderTrigger;
class MissionZones;

struct TrainBoss : UnitDesign {
    float Damage = 0;             // of the boss's weapon; 0: the weapon keeps its own damage
    int StumbleResistance = 0;    // percent; the chance to resist a hit that would make the boss stumble
};

/// What differs between the two train missions.
struct TrainDesign {
    GameMode Mode;
    std::span<const GameDifficultyPhase> Phases;    // if they have no weapons, the enemies are zombies
    int MaxGroupAhead, MaxGroupBehind;              // enemies that are spawned together, ahead of the players or behind them
    /// Once the players can escape, each enemy has this much more health and armor than the one before. Zombies never have armor.
    float EscapeToughnessStep;
    Bounty BossBounty;                // in addition to `PlainKill`
    TrainBoss (*CreateMiniBoss)();    // returns the boss for the difficulty of the match
    TrainBoss (*CreateMicroBoss)();

    static const TrainDesign Soldiers, Zombies;
};

/// A mission on a moving train. A helicopter brings the players to the last wagon. They fight their way to the front, plant a bomb, hold
/// out until another helicopter comes, and escape.
class TrainMission : public GameModeBase {
public:
    /// When a player enters `Event`, a mini boss appears at `SpawnPosition`.
    struct MiniBossTriggerGroup {
        Ref<ColliderTrigger> Event;
        Ref<SceneObject> SpawnPosition;
    };

    // Set by the scene.
    Ref<SceneObject> m_PlayerStartingPosition, m_EscapePlayerPosition;    // out of sight; the players wait there during the flights
    Ref<Animator> m_SpawnHelicopter, m_EscapeHelicopter;
    std::vector<MiniBossTriggerGroup> m_MiniBossTriggers;
    Ref<ColliderTrigger> m_BombPlantTrigger, m_EscapeTrigger;
    Ref<SceneObject> m_C4SpawnPoint;
    std::string m_SceneryC4Prefab;    // name of the object pool that contains the bomb
    Sound m_DetonateSound;

    explicit TrainMission(const TrainDesign& design) : GameModeBase(design.Mode), m_Design(design) {}
    std::optional<Vec2> GetObjective(Vec2 from) const override;
    /// Dead players don't respawn after the take-off, because they are taken along, too.
    bool MayRespawn() const override { return !m_PlayerEscaped && GameModeBase::MayRespawn(); }

private:
    void OnAwake() override;
    void OnGameStart() override { Start(CoStartGame()); }
    Routine CoStartGame();
    /// Prepares the zones that the players have to reach.
    void HandleTriggers();

    void PlantBombAndWaitUntilHelicopterArrivesInternal();
    Routine CoStartEscapeTimer();
    void ProcessEscapeTrigger() { m_PlayerEscaped = true; }
    Routine CoShowEscape();
    Routine CoDetonate();

    // The enemies. Defined in train_forces.cpp. Only the master calls these functions.
    enum class Side : uint8_t { AheadOfPlayers, BehindPlayers };
    Routine CoSpawnEnemies(Side side);
    bool EnemiesComeFrom(Side side) const;
    /// Whether this is the mission against zombies, who have no weapons.
    bool HasZombies() const { return m_Design.Phases.front().weapons.empty(); }
    std::vector<Vec2> GetSpawnPositions(Side side) const;
    void DropAmmoIfDue();
    void SpawnEnemy(Vec2 position, const GameDifficultyPhase& phase);
    void SpawnMicroBoss(Vec2 position);
    void SpawnMiniBoss(Vec2 position);
    UnitSpawnData DescribeEnemy(Vec2 position) const;
    UnitSpawnData DescribeBoss(Vec2 position, const TrainBoss& design) const;
    void Strengthen(UnitSpawnData& unit);
    void StrengthenDuringEscape(UnitSpawnData& unit);
    void SpawnBoss(const UnitSpawnData& unit);
    void HandleEnemyDead();
    void BeginNextPhase();

    const TrainDesign& m_Design;
    Ref<MissionZones> m_Zones;
    size_t m_CurrentPhase = 0;
    int m_CurrentNextPhaseToKill = 0;    // kills in the current phase that end it; 0 in the first phase, which ends with the first kill
    int m_KilledInPhase = 0;
    int m_SupplyKillCount = 45;            // kills from one supply drop to the next
    int m_KillsSinceDrop = 0;              // kills since the last supply drop
    int m_EscapeEnemyEnhanceFactor = 0;    // enemies spawned since the players can escape
    bool m_BombPlanted = false, m_EscapeAvailable = false, m_PlayerEscaped = false;
};
}
