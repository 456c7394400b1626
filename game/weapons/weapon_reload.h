#pragma once

#include "engine/scene/component.h"
#include "game/kinds/humanoid_animation.h"

namespace Korvane::Weapon {
class WeaponBase;

/// Reloads a weapon: either the whole magazine or round by round. A component of the weapon's object, which works on
/// the machine that controls the holder.
class WeaponReload : public Component {
public:
    /// Starts a reload if it is possible: if there is ammo in reserve, the magazine isn't full, the weapon is in somebody's hand, and
    /// neither the weapon itself nor its parent or sub-weapon is being reloaded.
    void Begin();
    /// Cancels the reload. Rounds that were inserted one by one stay in the weapon.
    void Stop();

private:
    void OnCreate() override;
    bool IsInHand() const;
    Routine CoResetReload(float seconds);
    Routine CoInsertReload();
    void InsertRound();
    void PlayHolderReload(HumanoidAnimation animation, float speed);
    float GetAnimationLength(HumanoidAnimation animation) const;

    Ref<WeaponBase> m_Weapon;
    RoutineHandle m_CoResetReload, m_CoInsertReload;
};
}
