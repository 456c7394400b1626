#pragma once

#include "game/modes/defense/shop.h"

namespace Korvane::WaveDefenseShop {
/// A stall that takes defence points. The buyer pays, and what he paid is never given back.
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
}
