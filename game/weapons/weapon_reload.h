#pragma once

#include "engine/scene/component.h"
#include "game/kinds/humanoid_animation.h"

namespace Korvane::Weapon {
class WeaponBase;

/// How the clip of a weapon is filled, by the magazine or one by one, on the same object and where its holder is decided about.
class WeaponReload : public Component {
public:
    /// Does nothing without rounds, with a full clip or in nobody's hand, nor while what hangs above or below it is loaded.
    void Begin();
    void Stop();

private:
    void OnCreate() override;
    /// With what it hangs below.
    bool IsInHand() const;
    Routine CoResetReload(float seconds);
    Routine CoInsertReload();
    void PlayHolderReload(HumanoidAnimation animation, float speed);
    float GetAnimationLength(HumanoidAnimation animation) const;

    Ref<WeaponBase> m_Weapon;
    RoutineHandle m_CoResetReload, m_CoInsertReload;
};
}
