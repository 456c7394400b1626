#pragma once

#include "game/modes/arena/turncoat_mode.h"

namespace Korvane {
/// The players fight as soldiers of the army that is the enemy in other modes. The army attacks in phases. Players begin as ordinary
/// soldiers and may respawn as special units. The match is lost when all soldiers of the army are dead and no player is alive.
class PublicEnemy : public TurncoatMode {
public:
    PublicEnemy();

    PlayerKit DescribePlayer() const override;
    int GetPlayerRespawnTime() const override;
    /// Returns the number of soldiers that the army has in the whole match.
    int ArmySize() const { return m_AllyNumberToSpawn; }

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoRunMatch() override;
    int GetAllyCount(const ArenaPhase& phase) const;
    void SyncPhase(int phaseIndex) { m_SynchronizedPhaseIndex = std::clamp(phaseIndex, 0, static_cast<int>(m_Phases.size()) - 1); }
    void HandleUnitDead(bool isSpecial) override;
    void HandlePlayerDead(PlayerController& player);
    void PrepareNextRespawn();
    void CheckGameOver();

    int m_AllyNumberToSpawn = 0, m_AllyDead = 0;
    int m_SynchronizedPhaseIndex = 0;
    /// The special unit as which the local player fights now or, when dead, will respawn. Null: an ordinary soldier.
    const PhaseSpecialUnitDesign* m_PlayerSpecialUnitDesign = nullptr;
};
}
