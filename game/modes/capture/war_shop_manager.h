#pragma once

#include "game/frame/singletons.h"

#include <array>

namespace Korvane {
/// What makes the player himself stronger for the rest of a capture battle.
enum class TarvexModePlayerUpgradeType : int32_t {
    HP = 0, AP, PenetrateProtection, BlastProtection, GlobalDamageResistance, QuickReplenish
};

/// What has been bought in a capture battle. Other battles have none.
class WarShopManager : public LocalSingleton<WarShopManager> {
public:
    /// 0 to 10.
    int GetPlayerUpgradeLevel(TarvexModePlayerUpgradeType type) const { return m_PlayerUpgrades[static_cast<size_t>(type)]; }
    void SetPlayerUpgradeLevel(TarvexModePlayerUpgradeType type, int level) { m_PlayerUpgrades[static_cast<size_t>(type)] = level; }

    /// What is left of a hit on the player at this machine; each level takes `step` of it away.
    static float Resist(float damage, TarvexModePlayerUpgradeType type, float step)
    {
        return HasInstance() ? damage * (1 - step * static_cast<float>(Instance().GetPlayerUpgradeLevel(type))) : damage;
    }

private:
    std::array<int, 6> m_PlayerUpgrades{};
};
}
