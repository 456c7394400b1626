#pragma once

#include "game/items/master_controlled_item.h"

namespace Korvane::Item {
/// Values that a deployed item gets from the player who deploys it.
class IDeployable {
public:
    virtual ~IDeployable() = default;

    int m_DeployerViewID = 0;
    float m_HealAmount = 50;
    float m_MaxOverHealShare = 0;    // how far healing may exceed the maximum health, as a share of it; 0: not at all
};

/// An item that can't be picked up for a moment after it was deployed, so that the deploying player doesn't take it back immediately.
class DeployableItem : public MasterControlledItemBase, public IDeployable {
protected:
    void OnEnable() override;
    bool CanPickup() const { return !m_CoDelayPickup.IsRunning(); }

private:
    Routine CoDelayPickup();

    RoutineHandle m_CoDelayPickup;
};

/// Heals the player who picks it up and repairs the armor.
class DeployableMedkit : public DeployableItem {
    bool OnPickup(PlayerController& player) override;
};

/// Gives the player ammo for both weapons.
class SupportAmmoBox : public DeployableItem {
    bool OnPickup(PlayerController& player) override;
};

/// Heals all living players within `m_HealRange` and repairs their armor, every few seconds.
class MedicBag : public NetworkComponent, public IDeployable {
public:
    float m_HealRange = 3;    // units

private:
    void OnEnable() override;
    Routine CoHealing();
};
}
