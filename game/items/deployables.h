#pragma once

#include "game/items/master_controlled_item.h"

namespace Korvane::Item {
/// What the player who threw it down gives it on its way.
class IDeployable {
public:
    virtual ~IDeployable() = default;

    int m_DeployerViewID = 0;
    float m_HealAmount = 50;
    float m_OverHeal = 0;    // how much goes above the maximum: a share of that
};

/// It lies a moment before anybody gets it: the one who threw it doesn't run into it.
class DeployableItem : public MasterControlledItemBase, public IDeployable {
protected:
    void OnEnable() override;
    bool CanPickup() const { return !m_CoArm.IsRunning(); }

private:
    Routine CoArm();

    RoutineHandle m_CoArm;
};

/// Heals and repairs whoever needs either.
class DeployableMedkit : public DeployableItem {
    bool OnPickup(PlayerController& player) override;
};

/// For both weapons.
class SupportAmmoBox : public DeployableItem {
    bool OnPickup(PlayerController& player) override;
};

/// Heals and repairs all players around it, again and again.
class MedicBag : public NetworkComponent, public IDeployable {
public:
    float m_HealRange = 3;    // units

private:
    void OnEnable() override;
    Routine CoHealing();
};
}
