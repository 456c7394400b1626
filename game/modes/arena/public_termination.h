#pragma once

#include "game/modes/arena/turncoat_mode.h"

#include <set>

namespace Korvane {
/// Every player is a terminator, once. Friends who have fallen come back as soldiers, and the match is lost with the last
/// terminator.
class PublicTermination : public TurncoatMode {
public:
    PublicTermination();

    PlayerKit DescribePlayer() const override;
    int GetPlayerRespawnTime() const override;

private:
    void OnGameStart() override;
    void WatchTerminators();
    Routine CoFight() override;
    void HandleNewcomerDead(bool) override {}    // there are always more
    void HandleTerminatorGone(int player);
    void KeepFull(Weapon::WeaponBase& weapon);
    void RefillAmmo(Weapon::WeaponBase& weapon);

    bool m_DiedAsTerminator = false;
    std::set<int> m_Terminators;    // the players in the room who still are; for the master
};
}
