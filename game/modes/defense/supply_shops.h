#pragma once

#include "game/modes/defense/wave_defense_shop.h"

// Shops that sell supplies and upgrades. Each purchase raises the price of the next one.

namespace Korvane::WaveDefenseShop {
class WaveDefenseAmmoShop : public WaveDefenseShopBase {
public:
    WaveDefenseAmmoShop() { SetCost(10); }
    std::string GetShopText() const override;

private:
    std::string GetUnavailableReason() const override;
    void Deliver() override;
};

class WaveDefenseHealShop : public WaveDefenseShopBase {
public:
    WaveDefenseHealShop() { SetCost(20); }
    std::string GetShopText() const override;

private:
    std::string GetUnavailableReason() const override;
    void Deliver() override;
};

/// Raises the damage of the weapon in the player's hand by 10 % of its basic damage with each purchase. Exists only in matches without end.
class WaveDefenseWeaponUpgradeShop : public WaveDefenseShopBase {
public:
    std::string GetShopText() const override;

private:
    struct Upgrade {
        int Level = 0;
        float BaseDamage = 0;
    };

    void OnStart() override;
    void OnFrame() override;
    std::string GetUnavailableReason() const override;
    void Deliver() override;
    int GetCurrentCost() const;

    std::map<int, Upgrade> m_Upgrades;    // the keys are the view ids of weapons
};

/// Raises the maximum level of buildings for all players. Exists only in matches without end.
class WaveDefenseConstructionLevelIncreaseShop : public SharedGoodsShop {
public:
    WaveDefenseConstructionLevelIncreaseShop() : SharedGoodsShop("RaiseFromMaster") {}
    std::string GetShopText() const override;

private:
    void OnStart() override;
    void OnFrame() override;
    void Provide() override;
};
}
