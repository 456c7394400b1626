#pragma once

#include "game/modes/arena/arena_mode.h"

namespace Korvane {
/// Enemies attack in several phases. The match is won when all enemies of all phases are dead. The modes of this kind differ only in their
/// `ArenaRules` and their tables; `content/scenes/arenas.cpp` lists them.
class KillCountMode : public ArenaMode {
public:
    explicit KillCountMode(Korvane::GameMode mode, ArenaRules rules = {}) : ArenaMode(mode, rules) {}

    int TotalKillToClear() const { return m_TotalKillToClear; }
    /// Returns the position where the players start. They can wait there, because the enemies come to them.
    std::optional<Vec2> GetObjective(Vec2 from) const override { return GetPlayerSpawnPoint(0); }

protected:
    void OnAwake() override;
    void OnGameStart() override;
    /// Called on the master before the first enemy of the phase is spawned.
    virtual void OnPhaseStart(const ArenaPhase& phase) {}

private:
    Routine CoRunMatch() override;
    Routine CoPlayPhase(int index);
    void DropSupplies(const ArenaPhase& phase);
    static void FillWithWeapon(Item::ItemBox& newBox, const std::vector<Equipment>& candidates);
    void SyncNextPhase();
    void HandleUnitDead(bool isSpecial) override;

    int m_TotalKillToClear = 0;
};
}
