#pragma once

#include "game/modes/arena/turncoat_mode.h"

namespace Korvane {
/// The army advances in phases, and the players with it: as its soldiers, now and then as one of its special units. They come
/// back as long as the army does.
class PublicEnemy : public TurncoatMode {
public:
    PublicEnemy();

    PlayerKit DescribePlayer() const override;
    int GetPlayerRespawnTime() const override;
    int AllyNumberToSpawn() const { return m_AllyNumberToSpawn; }

private:
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoFight() override;
    int GetAllyCount(const ArenaPhase& phase) const;
    void SyncPhase(int phaseIndex) { m_SynchronizedPhaseIndex = std::clamp(phaseIndex, 0, static_cast<int>(m_Phases.size()) - 1); }
    void HandleNewcomerDead(bool isSpecial) override;
    void HandlePlayerDead(PlayerController& player);
    void PrepareNextRespawn();
    void CheckGameOver();

    int m_AllyNumberToSpawn = 0, m_AllyDead = 0;
    int m_SynchronizedPhaseIndex = 0;
    const PhaseSpecialUnitDesign* m_PlayerSpecialUnitDesign = nullptr;    // none: an ordinary soldier
};
}
