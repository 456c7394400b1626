#pragma once

#include "game/scenery/interactable.h"

class WorldLabel;

namespace Korvane {
/// Something that is sold where it stands: the player walks up to it, reads what it costs, and presses one button. Everybody
/// sees from afar what it is and whether he could buy it.
class Shop : public Interaction::Interactable {
public:
    Ref<WorldLabel> m_Tag;    // set by the template: floats above it

    int Cost() const { return m_Cost; }
    void SetCost(int cost) { m_Cost = cost; }

    /// What it offers, with the price.
    virtual std::string GetShopText() const = 0;
    /// Why the player at this machine can't buy it now; empty: he can.
    virtual std::string GetRefusal() const = 0;

protected:
    void OnFrame() override;
    /// What floats above it.
    virtual std::string GetTagText() const { return GetShopText(); }
    std::string InteractMessage() const override { return GetShopText(); }
    bool CanInteract() const override { return GetRefusal().empty(); }
    void OnInteractFailure() override;

private:
    int m_Cost = 0;
};
}
