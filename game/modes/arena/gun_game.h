#pragma once

#include "game/kinds/items.h"
#include "game/modes/arena/kill_count_mode.h"

namespace Korvane {
/// All players and ordinary enemies have the same weapon, and each phase brings another one.
class GunGame : public KillCountMode {
public:
    using KillCountMode::KillCountMode;

    PlayerKit DescribePlayer() const override;

private:
    void OnAwake() override;
    void OnPhaseStart(const ArenaPhase& phase) override;
    void SyncWeapon(Equipment weapon);

    Equipment m_CurrentWeapon = Equipment::Weapon_Glock17;    // the same for all players
};
}
