#pragma once

#include "game/modes/arena/turncoat_mode.h"

#include <set>

namespace Korvane {
/// Each player begins as a terminator, a soldier with very much health and heavy weapons. In a room, players who have died come back on the
/// same side, as weaker special units. The match is lost when the last terminator is dead.
class PublicTermination : public TurncoatMode {
public:
    PublicTermination();

    PlayerKit DescribePlayer() const override;
    int GetPlayerRespawnTime() const override;

private:
    void OnGameStart() override;
    void WatchTerminators();
    Routine CoRunMatch() override;
    void HandleUnitDead(bool) override {}    // no bounty: the units are allies
    void HandleTerminatorLost(int playerNumber);
    void GiveEndlessAmmo(Weapon::WeaponBase& weapon);
    void RefillAmmo(Weapon::WeaponBase& weapon);

    bool m_DiedAsTerminator = false;    // true: the local player respawns as a special unit, no longer as a terminator
    std::set<int> m_Terminators;        // numbers of the players in the room who are still terminators; only on the master
};
}
