#pragma once

#include "game/modes/defense/shop.h"

namespace Korvane::WaveDefenseShop {
/// Base class of the shops in which players pay with defense points.
class WaveDefenseShopBase : public Shop {
public:
    std::string GetRefusalReason() const final;

protected:
    /// Called when the player has paid.
    virtual void Deliver() = 0;
    /// Returns why the goods aren't available, no matter how many points the player has. Returns an empty text if they are available.
    virtual std::string GetUnavailableReason() const { return {}; }
    /// Returns the name of the goods with the colored price: "Refill Ammo (10 DP)".
    std::string GetOffer(const std::string& goods) const;

private:
    void OnInteract() override;
};

/// A shop whose goods are for all players, such as buildings. The buyer's machine sends the purchase to the master, with the price on its
/// display. If this is still the price, the master takes the points and provides the goods.
class SharedGoodsShop : public WaveDefenseShopBase {
protected:
    /// `purchaseCall` is the name of the remote call that asks the master for the goods.
    explicit SharedGoodsShop(const char* purchaseCall) : m_PurchaseCall(purchaseCall) {}
    void OnCreate() override;
    /// Called on the master when the buyer has paid.
    virtual void Provide() = 0;

private:
    void OnInteract() override;
    void Deliver() final { Send(m_PurchaseCall, To::Master, Cost()); }
    void Sell(int priceOnDisplay);

    const char* const m_PurchaseCall;
};
}
