#pragma once

#include "game/modes/defense/shop.h"

namespace Korvane::WaveDefenseShop {
/// A stall that takes defence points. What was paid is never given back.
class WaveDefenseShopBase : public Shop {
public:
    std::string GetRefusal() const final;

protected:
    /// He has paid.
    virtual void Deliver() = 0;
    /// What stands against it besides the price.
    virtual std::string GetObjection() const { return {}; }
    /// "Refill Ammo (10 DP)", with the price in its colour.
    std::string GetOffer(const std::string& what) const;

private:
    void OnInteract() override;
};

/// Sells what stands there for all players: the master takes the buyer's points and makes it.
class SharedGoodsShop : public WaveDefenseShopBase {
protected:
    /// `order` is the call that asks the master for it.
    explicit SharedGoodsShop(const char* order) : m_Order(order) {}
    void OnCreate() override;
    /// It is paid. On the master.
    virtual void Provide() = 0;

private:
    void OnInteract() override;
    void Deliver() final { Send(m_Order, To::Master, Cost()); }
    void Sell(int price);

    const char* const m_Order;
};
}
