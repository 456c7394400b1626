#pragma once

#include "game/kinds/items.h"
#include "game/modes/arena/kill_count_mode.h"

namespace Korvane {
/// Everybody fights with the same weapon, friend and foe, and each beaten phase brings the next one. No weapon comes twice
/// in a match.
class GunGame : public KillCountMode {
public:
    using KillCountMode::KillCountMode;

    PlayerKit DescribePlayer() const override;

private:
    void OnAwake() override;
    void OnPhaseStart(const ArenaPhase& phase) override;
    void SyncWeapon(Equipment weapon);

    Equipment m_CurrentWeapon = Equipment::Weapon_Glock17;
};
}
