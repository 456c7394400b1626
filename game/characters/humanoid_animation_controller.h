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
/// Plays the animations of a figure. Single animations are sent to the other players; walking is worked out on each machine from the
/// movement of the figure.
class HumanoidAnimationController : public NetworkComponent {
public:
    ::Animator& Animator() const;

    // When the figure's owner calls the functions up to `PlayStumbleAnimation`, they play the animation on all machines, unless their names
    // say otherwise. If the figure is dead, they play nothing and write a line to the log.

    /// Only for figures that the master owns, because other machines refuse this call from anybody else.
    void PlayAnimation(HumanoidAnimation animation);
    void PlayUpperBodyAnimation(HumanoidAnimation animation);
    void SetWeaponDrawAnimation(const Weapon::WeaponBase& weapon);
    void SetWeaponStandAnimation(const Weapon::WeaponBase& weapon);
    void SetStealthStandAnimation(const Weapon::WeaponBase& weapon);
    void PlayPatrolAnimation(const Weapon::WeaponBase& weapon);
    void PlayLeapingAnimation(const Weapon::WeaponBase& weapon);
    void PlayReportingAnimation() { PlayAnimation(HumanoidAnimation::ReportSuspicious); }
    void PlayStunAnimation();
    /// Plays the animation on the whole body, so that the legs stop walking.
    void PlayFullbodyAnimation(HumanoidAnimation animation);
    /// Plays the animation only on this machine, because each machine handles the shot itself.
    void PlayFireAnimationLocally(const Weapon::WeaponBase& weapon);
    /// Does nothing if `weapon` is null.
    void PlayStumbleAnimation(const Weapon::WeaponBase* weapon);

    void PlayReloadAnimation(HumanoidAnimation animation, int weaponID, float playSpeed);
    void PlayTakeDownVictimAnimation();
    /// `part` is the name of the limb that was torn off, or empty.
    void PlayDeadAnimation(std::string_view part);

    // Movement. These functions are cheap enough to be called in each frame. If this machine owns the figure, a change of its gait
    // (sprinting, crouching) is sent to the other players; their machines see from the movement whether the figure walks.
    void SetSprinting(bool sprinting) { SetGait(Gait::Sprinting, sprinting); }
    void SetTacticalSprinting(bool sprinting) { SetGait(Gait::TacticalSprinting, sprinting); }
    void SetWalking(bool walking) { Animator().SetBool("Walking", walking); }
    /// Ignored during a leap.
    void SetCrouching(bool crouching);
    /// Sets the speed at which the figure walks on the spot: 1 is normal, below 0 backwards. Has no effect while the figure moves, because
    /// the animation then follows the real speed.
    void SetMoveSpeed(float speed) { Animator().SetFloat("MoveSpeed", speed); }
    void SetFireAnimationSpeed(float speed) { Animator().SetFloat("FireSpeed", speed); }
    void EnableWalkLayer() { Animator().SetLayerWeight(WalkLayer, 1); }
    void DisableWalkLayer() { Animator().SetLayerWeight(WalkLayer, 0); }

    /// Resets the pose and all animation parameters, for a new life.
    void Reset();

private:
    static constexpr int UpperLayer = 0, WalkLayer = 1;
    enum Gait : int { Sprinting = 1, TacticalSprinting = 2, Crouching = 4 };    // bits

    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    void SetGait(Gait gait, bool on);
    void SyncGait(int gait);
    bool CanPlay(std::string_view animation) const;
    void PlayAnimationInternal(HumanoidAnimation animation);
    void PlayUpperBodyAnimationInternal(HumanoidAnimation animation);
    void PlayLeapingAnimationInternal(HumanoidAnimation animation);
    void PlayStunAnimationInternal();
    void PlayFullbodyAnimationInternal(HumanoidAnimation animation);
    void PlayReloadAnimationInternal(HumanoidAnimation animation, int weaponID, float playSpeed);
    void PlayFullBodyState(std::string_view state, float fadeSeconds);
    Routine CoPlayLeapingAnimation(HumanoidAnimation animation);

    mutable Ref<::Animator> m_Animator;
    RoutineHandle m_CoPlayLeapingAnimation;
    float m_LastX = 0;          // position in the last frame
    float m_GroundSpeed = 0;    // units a second; below 0: the figure walks backwards
    int m_Gait = 0;             // bits of `Gait`
    int m_SentGait = 0;         // the gait that the other players know
};
}
