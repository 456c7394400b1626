#pragma once

#include "game/scenery/interactable.h"

class WorldLabel;

namespace Korvane {
/// A shop in the level, where players buy one thing by pressing a button. A text above it shows the offer and the price, and whether the
/// local player can buy it now.
class Shop : public Interaction::Interactable {
public:
    Ref<WorldLabel> m_Tag;    // the text above the shop; set in `content/templates`

    int Cost() const { return m_Cost; }
    void SetCost(int cost) { m_Cost = cost; }

    /// Returns the offer with its price.
    virtual std::string GetShopText() const = 0;
    /// Returns why the local player can't buy the offer now, or an empty text if the player can.
    virtual std::string GetRefusalReason() const = 0;

protected:
    void OnFrame() override;
    virtual std::string GetTagText() const { return GetShopText(); }
    std::string InteractMessage() const override { return GetShopText(); }
    bool CanInteract() const override { return GetRefusalReason().empty(); }
    void OnInteractFailure() override;

private:
    int m_Cost = 0;
};
}
