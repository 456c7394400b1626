#pragma once

#include "game/modes/defense/building_site.h"
#include "game/modes/defense/wave_defense_shop.h"

namespace Korvane::WaveDefenseShop {
/// Sells a building and then upgrades for it. Players repair the building by standing near it, and can buy it again after it was destroyed.
/// The master builds, and sends the state to the other machines.
class ConstructionShop : public SharedGoodsShop {
public:
    bool m_LeftDirection = false;    // true: the building faces left

    int Level() const { return m_Level; }
    BaseCharacterController* Construction() const { return m_Site->Construction(); }
    std::string GetShopText() const override;

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

protected:
    struct Texts {
        std::string Build, Name;
    };
    ConstructionShop(float repairAmount) : SharedGoodsShop("ConstructFromMaster"), m_RepairAmount(repairAmount) { SetCost(InitialCost); }

    virtual Texts GetTexts() const = 0;
    virtual BaseCharacterController& Build(Vec2 position) = 0;
    /// Raises the damage of the building by one level. Only has an effect on buildings with a weapon.
    virtual void RaiseDamage(BaseCharacterController& construction) {}
    /// Returns the health that each level adds.
    virtual float GetUpgradeHealth() const = 0;

private:
    static constexpr int InitialCost = 50;    // defense points; each further level costs this much more than the one before

    void OnCreate() override;
    void OnFrame() override;
    std::string GetTagText() const override;
    std::string GetUnavailableReason() const override;

    void Provide() override;
    void IncreaseLevel();
    void Repair();
    void HandleDestroyed();

    const float m_RepairAmount;    // health that each repair step restores for each level of the building
    Ref<BuildingSite> m_Site;
    int m_Level = 1;
    int m_LevelOfLastBuilding = 0;    // of the last building that was destroyed; a new one starts with this level
    float m_RepairTimeCounter = 0;    // seconds since the last repair step
};

class WaveDefenseBarricadeShop : public ConstructionShop {
public:
    WaveDefenseBarricadeShop() : ConstructionShop(RepairAmount) {}

private:
    static constexpr float RepairAmount = 60;

    Texts GetTexts() const override;
    BaseCharacterController& Build(Vec2 position) override;
    float GetUpgradeHealth() const override;
};

class WaveDefenseSentryGunShop : public ConstructionShop {
public:
    WaveDefenseSentryGunShop() : ConstructionShop(RepairAmount) {}

private:
    static constexpr float RepairAmount = 20;

    Texts GetTexts() const override;
    BaseCharacterController& Build(Vec2 position) override;
    void RaiseDamage(BaseCharacterController& construction) override;
    float GetUpgradeHealth() const override;
};
}
