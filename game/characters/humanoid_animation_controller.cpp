#include "game/characters/humanoid_animation_controller.h"

#include "engine/core/enum_name.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/characters/authority.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/reload_props.h"
#include "game/frame/game_setting_manager.h"
#include "game/weapons/weapon_animations.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::WeaponAction;
using Weapon::WeaponBase;

namespace {
constexpr float LeapSeconds = 1;                 // the figure can't crouch during this time
constexpr float MaxStep = 1;                     // units in one frame; a longer step is a teleport, not a walk
constexpr float GroundSpeedSmoothing = 0.08f;    // seconds over which the speed is averaged: remote figures move in steps
constexpr float MinRemoteWalkSpeed = 0.3f;       // units a second; a slower remote figure is shown standing
constexpr float FadeSeconds = 0.1f;              // for the change from one animation to the next
constexpr float StunFadeSeconds = 0.5f;

/// Returns the name of the animator state that plays the animation, or an empty string for an unknown number.
std::string GetAnimationName(HumanoidAnimation animation)
{
    const auto name = EnumName(animation);
    const bool isUnknown = name[0] >= '0' && name[0] <= '9';    // a value without a name: `EnumName` has returned its number
    if (isUnknown) {
        Log::Line("Unknown HumanoidAnimation: " + name);
        return {};
    }
    return name;
}

std::string ChooseDeathState() { return EffectRandom::Percent(50) ? "Death1" : "Death2"; }

/// Returns the animator state for a death in which this limb is torn off. There are special states for the loss of an arm, which are chosen
/// in a quarter of these deaths.
std::string ChooseAmputationDeathState(std::string_view limb)
{
    const bool isLeg = limb.find("Leg") != limb.npos;
    const bool isArm = limb.find("Arm") != limb.npos;
    if (isLeg)
        return "Death1";    // in "Death2", the figure falls on its knees, for which it needs both legs
    if (!isArm || EffectRandom::Percent(75))
        return ChooseDeathState();
    return EffectRandom::Percent(50) ? "DeathArm1" : "DeathArm2";
}
}

void HumanoidAnimationController::OnCreate()
{
    Receive("SyncGait", &HumanoidAnimationController::SyncGait, From::Owner);
    // Only guards play this animation, with which they report an intruder. The master owns all of them.
    Receive("PlayAnimation", &HumanoidAnimationController::PlayAnimationInternal, From::Master);
    Receive("PlayUpperBodyAnimationInternal", &HumanoidAnimationController::PlayUpperBodyAnimationInternal, From::Owner);
    Receive("PlayLeapingAnimationInternal", &HumanoidAnimationController::PlayLeapingAnimationInternal, From::Owner);
    // The master may also play these animations on figures that it doesn't own: a stun grenade, for example, takes effect on the master.
    Receive("PlayStunAnimationInternal", &HumanoidAnimationController::PlayStunAnimationInternal, Authority::OwnerOrMaster(*this));
    Receive("PlayFullbodyAnimationInternal", &HumanoidAnimationController::PlayFullbodyAnimationInternal, Authority::OwnerOrMaster(*this));
    Receive("PlayReloadAnimationInternal", &HumanoidAnimationController::PlayReloadAnimationInternal, Authority::OwnerOrMaster(*this));
}

void HumanoidAnimationController::OnEnable() { m_LastX = Object().Position().x; }

/// Measures how fast the figure really moves and plays the walk at that speed, so that its feet don't slide over the ground. Also sends the
/// gait (sprinting, crouching) of a figure that this machine owns.
void HumanoidAnimationController::OnFrame()
{
    const float x = Object().Position().x;
    const float facing = Animator().Object().Right().x;    // -1 if the figure faces left
    const float step = (x - m_LastX) * facing;             // below 0: backwards
    m_LastX = x;
    if (Time::Delta() <= 0 || std::abs(step) > MaxStep)    // the game is paused, or the figure was teleported
        return;
    const float smoothing = std::min(Time::Delta() / GroundSpeedSmoothing, 1.0f);
    m_GroundSpeed = Lerp(m_GroundSpeed, step / Time::Delta(), smoothing);
    Animator().SetGroundSpeed(m_GroundSpeed);
    if (!IsMine()) {    // whether the figure walks isn't sent, but concluded from its speed
        SetWalking(std::abs(m_GroundSpeed) > MinRemoteWalkSpeed);
    } else if (m_SentGait != m_Gait) {
        m_SentGait = m_Gait;
        Send("SyncGait", To::Others, m_Gait);
    }
}

void HumanoidAnimationController::SetGait(Gait gait, bool on)
{
    const int newGait = on ? m_Gait | gait : m_Gait & ~gait;
    if (newGait != m_Gait)
        SyncGait(newGait);
}

void HumanoidAnimationController::SyncGait(int gait)
{
    m_Gait = gait;
    Animator().SetBool("Sprinting", gait & Gait::Sprinting);
    Animator().SetBool("TacticalSprinting", gait & Gait::TacticalSprinting);
    Animator().SetBool("Crouching", gait & Gait::Crouching);
}

::Animator& HumanoidAnimationController::Animator() const
{
    if (!m_Animator)
        m_Animator = GetInChildren<::Animator>();
    return *m_Animator;
}

bool HumanoidAnimationController::CanPlay(std::string_view animation) const
{
    if (Get<Health>()->Alive())
        return true;
    Log::Line("Skip Animation on dead: " + std::string(animation));
    return false;
}

void HumanoidAnimationController::PlayAnimation(HumanoidAnimation animation)
{
    if (CanPlay(std::to_string(static_cast<int>(animation))))
        Send("PlayAnimation", To::All, animation);
}

void HumanoidAnimationController::PlayAnimationInternal(HumanoidAnimation animation)
{
    Animator().CrossFade(GetAnimationName(animation), FadeSeconds);
}

void HumanoidAnimationController::PlayUpperBodyAnimation(HumanoidAnimation animation)
{
    if (!CanPlay(std::to_string(static_cast<int>(animation))))
        return;
    PlayUpperBodyAnimationInternal(animation);
    Send("PlayUpperBodyAnimationInternal", To::Others, animation);
}

/// Plays the animation on the upper body. The legs can walk again, even if a full-body animation has stopped them.
void HumanoidAnimationController::PlayUpperBodyAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::Cancel(*Get<HumanoidBaseController>());
    EnableWalkLayer();
    Animator().CrossFade(GetAnimationName(animation), FadeSeconds, UpperLayer);
}

void HumanoidAnimationController::SetWeaponDrawAnimation(const WeaponBase& weapon)
{
    if (CanPlay("Weapon Draw"))
        PlayUpperBodyAnimation(AnimationFor(weapon, WeaponAction::Draw));
}

void HumanoidAnimationController::SetWeaponStandAnimation(const WeaponBase& weapon)
{
    if (CanPlay("Weapon Stand"))
        PlayUpperBodyAnimation(AnimationFor(weapon, WeaponAction::Idle));
}

void HumanoidAnimationController::SetStealthStandAnimation(const WeaponBase& weapon)
{
    if (CanPlay("Stealth Stand"))
        PlayUpperBodyAnimation(AnimationFor(weapon, WeaponAction::IdleStealth));
}

void HumanoidAnimationController::PlayPatrolAnimation(const WeaponBase& weapon)
{
    if (CanPlay("Patrol"))
        PlayUpperBodyAnimation(AnimationFor(weapon, WeaponAction::Patrol));
}

void HumanoidAnimationController::PlayStumbleAnimation(const WeaponBase* weapon)
{
    if (weapon)
        PlayUpperBodyAnimation(AnimationFor(*weapon, WeaponAction::Stumble));
}

void HumanoidAnimationController::PlayFireAnimationLocally(const WeaponBase& weapon)
{
    if (CanPlay("Fire Animation Locally") && weapon.m_PlayFireAnimation)
        PlayUpperBodyAnimationInternal(AnimationFor(weapon, WeaponAction::Fire));
}

void HumanoidAnimationController::PlayLeapingAnimation(const WeaponBase& weapon)
{
    if (!CanPlay("Leaping"))
        return;
    const HumanoidAnimation animation = AnimationFor(weapon, WeaponAction::Leap);
    PlayLeapingAnimationInternal(animation);
    Send("PlayLeapingAnimationInternal", To::Others, animation);
}

void HumanoidAnimationController::PlayLeapingAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::Cancel(*Get<HumanoidBaseController>());
    m_CoPlayLeapingAnimation.Stop();
    m_CoPlayLeapingAnimation = Start(CoPlayLeapingAnimation(animation));
}

/// Plays a leap. While this routine runs, `SetCrouching` does nothing.
Routine HumanoidAnimationController::CoPlayLeapingAnimation(HumanoidAnimation animation)
{
    Animator().CrossFade(GetAnimationName(animation), Animator::WithinOneFrame, UpperLayer);
    Animator().CrossFade("Leap", Animator::WithinOneFrame, WalkLayer);
    co_await Seconds(LeapSeconds);
}

void HumanoidAnimationController::SetCrouching(bool crouching)
{
    if (!m_CoPlayLeapingAnimation.IsRunning())
        SetGait(Gait::Crouching, crouching);
}

void HumanoidAnimationController::PlayStunAnimation()
{
    if (CanPlay("Stun"))
        Send("PlayStunAnimationInternal", To::All);
}

void HumanoidAnimationController::PlayStunAnimationInternal() { Animator().CrossFade("Stunned", StunFadeSeconds, UpperLayer); }

void HumanoidAnimationController::PlayFullbodyAnimation(HumanoidAnimation animation)
{
    if (CanPlay(std::to_string(static_cast<int>(animation))))
        Send("PlayFullbodyAnimationInternal", To::All, animation);
}

void HumanoidAnimationController::PlayFullbodyAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::Cancel(*Get<HumanoidBaseController>());
    PlayFullBodyState(GetAnimationName(animation), FadeSeconds);
}

void HumanoidAnimationController::PlayFullBodyState(std::string_view state, float fadeSeconds)
{
    DisableWalkLayer();
    Animator().CrossFade(state, fadeSeconds);
}

void HumanoidAnimationController::PlayTakeDownVictimAnimation() { PlayFullBodyState("TakeDownVictim", Animator::WithinOneFrame); }

void HumanoidAnimationController::PlayDeadAnimation(std::string_view part)
{
    const bool losesLimbs = GameSettingManager::Instance().m_BodyAmputation != VFX::BodyAmputation::Off;
    const std::string state = losesLimbs && !part.empty() ? ChooseAmputationDeathState(part) : ChooseDeathState();
    PlayFullBodyState(state, Animator::WithinOneFrame);
}

void HumanoidAnimationController::PlayReloadAnimation(HumanoidAnimation animation, int weaponID, float playSpeed)
{
    Send("PlayReloadAnimationInternal", To::All, animation, weaponID, playSpeed);
}

/// Plays a reload animation. Sets `m_ReloadWeapon`, the weapon that handles the events of this animation.
void HumanoidAnimationController::PlayReloadAnimationInternal(HumanoidAnimation animation, int weaponID, float playSpeed)
{
    const auto identity = NetworkIdentity::Find(weaponID);
    const auto weapon = identity ? identity->Get<WeaponBase>() : nullptr;
    if (!weapon) {
        Log::Line("No Weapon Found: " + std::to_string(weaponID) + " for " + GetAnimationName(animation));
        return;
    }
    const bool isTakingDownEnemy = Animator().IsIn(GetAnimationName(HumanoidAnimation::TakeDown));
    if (isTakingDownEnemy)
        return;    // the magazine is filled without a reload animation
    Get<HumanoidBaseController>()->m_ReloadWeapon = weapon;
    Animator().SetFloat("ReloadSpeed", playSpeed);
    Animator().CrossFade(GetAnimationName(animation), Animator::WithinOneFrame);
}

/// Resets the pose and all animation parameters, for a new life.
void HumanoidAnimationController::Reset()
{
    Animator().Rebind();    // clears all parameters and ends all animations
    m_Gait = 0;
    m_SentGait = 0;
    EnableWalkLayer();
    // "Cleanup" returns all joints to the rest pose. Then the idle animation starts.
    Animator().CrossFade("Cleanup", Animator::WithinOneFrame, UpperLayer);
    Animator().CrossFade("Cleanup", Animator::WithinOneFrame, WalkLayer);
}
}
