#pragma once

#include "engine/motion/animator.h"
#include "engine/room/network_component.h"
#include "game/kinds/humanoid_animation.h"

namespace Korvane {
class HumanoidBaseController;
}
namespace Korvane::Weapon {
class WeaponBase;
}

namespace Korvane {
/// Moves a figure. What it does once is told to the other players; how it walks each machine sees for itself.
class HumanoidAnimationController : public NetworkComponent {
public:
    ::Animator& Animator() const;

    // Refused by the dead, with a line in the log.
    void PlayAnimation(HumanoidAnimation animation);
    void PlayUpperBodyAnimation(HumanoidAnimation animation);
    void SetWeaponDrawAnimation(const Weapon::WeaponBase& weapon);
    void SetWeaponStandAnimation(const Weapon::WeaponBase& weapon);
    void SetStealthStandAnimation(const Weapon::WeaponBase& weapon);
    void PlayPatrolAnimation(const Weapon::WeaponBase& weapon);
    void PlayLeapingAnimation(const Weapon::WeaponBase& weapon);
    void PlayReportingAnimation() { PlayAnimation(HumanoidAnimation::ReportSuspicious); }
    void PlayStunAnimation();
    void PlayFullbodyAnimation(HumanoidAnimation animation);
    /// Only here: each machine sees the shot itself.
    void PlayFireAnimationLocally(const Weapon::WeaponBase& weapon);
    /// Nothing without a weapon.
    void PlayStumbleAnimation(const Weapon::WeaponBase* weapon);

    void PlayReloadAnimation(HumanoidAnimation animation, int weaponID, float playSpeed);
    void PlayTakeDownVictimAnimation();
    /// `part` is the limb that came off, or empty.
    void PlayDeadAnimation(std::string_view part);

    // How it walks. Writing what already holds costs nothing. Only who decides about the figure says it: the others are
    // told its gait, and see by themselves whether it walks.
    void SetSprinting(bool sprinting) { SetGait(Gait::Sprinting, sprinting); }
    void SetTacticalSprinting(bool sprinting) { SetGait(Gait::TacticalSprinting, sprinting); }
    void SetWalking(bool walking) { Animator().SetBool("Walking", walking); }
    /// Not heard during a leap.
    void SetCrouching(bool crouching);
    /// How fast he marks time where the ground doesn't pass; below 0 backwards. While he moves, the ground decides.
    void SetMoveSpeed(float speed) { Animator().SetFloat("MoveSpeed", speed); }
    void SetFireAnimationSpeed(float speed) { Animator().SetFloat("FireSpeed", speed); }
    void EnableWalkLayer() { Animator().SetLayerWeight(WalkLayer, 1); }
    void DisableWalkLayer() { Animator().SetLayerWeight(WalkLayer, 0); }

    /// For a new life: the pose and parameters of the beginning.
    void Reset();

private:
    static constexpr int UpperLayer = 0, WalkLayer = 1;
    enum Gait : int { Sprinting = 1, TacticalSprinting = 2, Crouching = 4 };    // bits

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void SetGait(Gait gait, bool on);
    void SyncGait(int gait);
    bool IsRefused(std::string_view what) const;
    void PlayUpperBodyAnimationInternal(HumanoidAnimation animation);
    void PlayLeapingAnimationInternal(HumanoidAnimation animation);
    void PlayStunAnimationInternal();
    void PlayFullbodyAnimationInternal(HumanoidAnimation animation);
    void PlayReloadAnimationInternal(HumanoidAnimation animation, int weaponID, float playSpeed);
    void PlayWhole(std::string_view state, float seconds);
    Routine CoPlayLeapingAnimation(HumanoidAnimation animation);

    mutable Ref<::Animator> m_Animator;
    RoutineHandle m_CoPlayLeapingAnimation;
    float m_LastPlace = 0;      // along the ground
    float m_GroundSpeed = 0;    // units a second; below 0 he steps back
    int m_Gait = 0, m_ToldGait = 0;
};
}
