#pragma once

#include "game/modes/arena/arena_mode.h"

namespace Korvane {
/// Phase after phase, until as many enemies have died as all phases send. The modes of this kind differ in their rules and
/// tables: `content/scenes/arenas.cpp` shows them.
class KillCountMode : public ArenaMode {
public:
    explicit KillCountMode(Korvane::GameMode mode, ArenaRules rules = {}) : ArenaMode(mode, rules) {}

    int TotalKillToClear() const { return m_TotalKillToClear; }
    /// Nobody has to look for the enemies: the place to hold lies where the players start.
    std::optional<Vec2> GetObjective(Vec2 from) const override { return GetPlayerSpawnPoint(0); }

protected:
    void OnAwake() override;
    void OnGameStart() override;
    /// On the master, before its first enemy.
    virtual void OnPhaseStart(const ArenaPhase& phase) {}

private:
    Routine CoFight() override;
    Routine CoPlayPhase(int index);
    void DropSupplies(const ArenaPhase& phase);
    static void Fill(Item::ItemBox& box, const std::vector<Equipment>& weapons);
    void SyncNextPhase();
    void HandleNewcomerDead(bool isSpecial) override;

    int m_TotalKillToClear = 0;
};
}
