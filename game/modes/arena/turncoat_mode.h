#pragma once

#include "game/modes/arena/arena_mode.h"

namespace Korvane {
/// The players have changed sides. They fight in the ranks and with the means of the army that is the enemy elsewhere; their
/// targets are soldiers as tough and as colourful as players are, one for each of them.
class TurncoatMode : public ArenaMode {
public:
    std::vector<Ref<SceneObject>> m_EnemyPlayerSpawns;    // set by the scene, as many as players fit in a room

    Vec2 GetPlayerRespawnPoint(int playerID) const override;

protected:
    static constexpr float LeastMoveSpeed = 0.3f;

    /// The health of an enemy player, which is also his armour, from `Easy` to `HellsHighway`.
    using EnemyPlayerTable = const float (&)[7];
    TurncoatMode(Korvane::GameMode mode, EnemyPlayerTable enemyPlayerHP, std::vector<Equipment> enemyWeapons)
        : ArenaMode(mode, {.EnemiesLeaveWeapons = false}), m_EnemyPlayerHP(enemyPlayerHP), m_EnemyWeapons(std::move(enemyWeapons))
    {
    }

    /// The player as one of this army. What he has learned, and his gear, stays at home; his devices come with him.
    static PlayerKit Enlist(const std::vector<Equipment>& weapons, Color tint, Equipment hat = {}, Equipment pack = {});
    PlayerKit EnlistSoldier(const ArenaPhase& phase) const;
    PlayerKit EnlistSpecial(const PhaseSpecialUnitDesign& design, const ArenaPhase& phase) const;
    float GetToughness(float value) const override;

    void OnAwake() override;
    UnitTeam Newcomers() const override { return UnitTeam::Ally; }
    /// On the master; with the last one's death the match is won.
    void SpawnEnemyPlayers();

private:
    void SpawnEnemyPlayer(Vec2 place);
    void HandleEnemyPlayerDead();
    void SyncEnemyPlayerDead();

    EnemyPlayerTable m_EnemyPlayerHP;
    const std::vector<Equipment> m_EnemyWeapons;
    int m_NumbersToKill = 0;
};
}
