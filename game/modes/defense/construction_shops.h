#pragma once

#include "game/modes/defense/building_site.h"
#include "game/modes/defense/wave_defense_shop.h"

namespace Korvane::WaveDefenseShop {
/// A site on which one thing can be built, raised level by level, mended by whoever stands beside it, and built again. What it
/// is, is the matter of those that follow. The master builds, and every player sees how it stands.
class ConstructionShop : public SharedGoodsShop {
public:
    bool m_LeftDirection = false;    // what is built faces left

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
    virtual BaseCharacterController& Build(Vec2 place) = 0;
    /// One level more, beyond its health.
    virtual void Upgrade(BaseCharacterController& construction) {}
    virtual float GetUpgradeHealth() const = 0;

private:
    static constexpr int InitialCost = 50;    // defence points, and each level costs as many more

    void OnCreate() override;
    void OnFrame() override;
    std::string GetTagText() const override;
    std::string GetObjection() const override;

    void Provide() override;
    void Raise();
    void Repair();
    void HandleDestroyed();

    const float m_RepairAmount;    // health for each level, in each half second
    Ref<BuildingSite> m_Site;
    int m_Level = 1, m_PreviousLevel = 0;    // as built, and before it fell
    float m_RepairTimeCounter = 0;           // seconds
};

class WaveDefenseBarricadeShop : public ConstructionShop {
public:
    WaveDefenseBarricadeShop() : ConstructionShop(60) {}

private:
    Texts GetTexts() const override;
    BaseCharacterController& Build(Vec2 place) override;
    float GetUpgradeHealth() const override;
};

class WaveDefenseSentryGunShop : public ConstructionShop {
public:
    WaveDefenseSentryGunShop() : ConstructionShop(20) {}

private:
    Texts GetTexts() const override;
    BaseCharacterController& Build(Vec2 place) override;
    void Upgrade(BaseCharacterController& construction) override;
    float GetUpgradeHealth() const override;
};
}
