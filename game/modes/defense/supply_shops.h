#pragma once

#include "game/modes/defense/wave_defense_shop.h"

// Stalls for the buyer alone, but for the last one. Each time they cost him a little more.

namespace Korvane::WaveDefenseShop {
class WaveDefenseAmmoShop : public WaveDefenseShopBase {
public:
    WaveDefenseAmmoShop() { SetCost(10); }
    std::string GetShopText() const override;

private:
    std::string GetObjection() const override;
    void Deliver() override;
};

class WaveDefenseHealShop : public WaveDefenseShopBase {
public:
    WaveDefenseHealShop() { SetCost(20); }
    std::string GetShopText() const override;

private:
    std::string GetObjection() const override;
    void Deliver() override;
};

/// Makes the weapon in hand stronger by a tenth, again and again. Only in matches without end.
class WaveDefenseWeaponUpgradeShop : public WaveDefenseShopBase {
public:
    std::string GetShopText() const override;

private:
    /// What was bought for one weapon; another one of its kind begins anew.
    struct Upgrade {
        int Level = 0;
        float BaseDamage = 0;
    };

    void OnStart() override;
    void OnFrame() override;
    std::string GetObjection() const override;
    void Deliver() override;
    int GetCurrentCost() const;

    std::map<int, Upgrade> m_Upgrades;    // by the weapon's network id
};

/// Raises what can be built, for everybody. Only in matches without end.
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
