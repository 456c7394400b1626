#pragma once

#include "game/modes/arena/arena_mode.h"

namespace Korvane {
/// Base class of the modes in which the players have changed sides. They fight as soldiers of the army that is the enemy in other modes.
/// They have to kill the "enemy players", very tough bots that look like players. There is one of these for each player in the room.
class TurncoatMode : public ArenaMode {
public:
    std::vector<Ref<SceneObject>> m_EnemyPlayerSpawns;    // set by the scene; one for each player that a room can hold

    Vec2 GetPlayerRespawnPoint(int playerID) const override;

protected:
    static constexpr float MinMoveSpeed = 0.3f;    // the players are never slower; also the basic speed of the "enemy players"

    /// The health of an enemy player for each difficulty, from `Easy` to `HellsHighway`. Such a player has as much armor as health.
    using EnemyPlayerTable = const float (&)[7];
    TurncoatMode(Korvane::GameMode mode, EnemyPlayerTable enemyPlayerHP, std::vector<Equipment> enemyWeapons)
        : ArenaMode(mode, {.EnemiesDropWeapons = false}), m_EnemyPlayerHP(enemyPlayerHP), m_EnemyWeapons(std::move(enemyWeapons))
    {
    }

    /// Returns a kit for the local player with a random one of these weapons, and without the skills and the gear of the profile. Only the
    /// emotes and the permanent purchases (`PlayerKit::Devices`), such as the titanium vest, come from there.
    static PlayerKit CreateBasicKit(const std::vector<Equipment>& weapons, Color tint, Equipment hat = {}, Equipment pack = {});
    PlayerKit CreateSoldierKit(const ArenaPhase& phase) const;
    PlayerKit CreateSpecialUnitKit(const PhaseSpecialUnitDesign& design, const ArenaPhase& phase) const;
    float GetToughness(float basicValue) const override;

    void OnAwake() override;
    UnitTeam SpawnedTeam() const override { return UnitTeam::Ally; }
    /// Spawns all enemy players. The match is won when the last one dies. Only the master calls it.
    void SpawnEnemyPlayers();

    int m_StartedPlayerCount = 1;    // players in the room when the match was loaded; doesn't change when some of them leave

private:
    void SpawnEnemyPlayer(Vec2 position);
    void HandleEnemyPlayerDead();
    void SyncEnemyPlayerDead();

    EnemyPlayerTable m_EnemyPlayerHP;
    const std::vector<Equipment> m_EnemyWeapons;
    int m_NumbersToKill = 0;    // enemy players who are alive
};
}
