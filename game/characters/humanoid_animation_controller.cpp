#include "game/characters/humanoid_animation_controller.h"

#include "engine/core/enum_name.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/characters/authority.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/characters/reload_props.h"
#include "game/frame/game_setting_manager.h"
#include "game/weapons/weapon_motions.h"

namespace Korvane {
using Weapon::Doing;
using Weapon::WeaponBase;

namespace {
constexpr float LeapSeconds = 1;                // while it lasts, the figure doesn't crouch
constexpr float LongestStep = 1;                // units in a frame; more is a teleport
constexpr float StrideChangeSeconds = 0.08f;    // evens out the steps in which places arrive
constexpr float SlowestWalk = 0.3f;             // units a second; a copy that is slower stands

/// The state that shows an animation; a number that is none gives no state.
std::string GetAnimationName(HumanoidAnimation animation)
{
    const auto name = EnumName(animation);
    if (name[0] >= '0' && name[0] <= '9') {
        Log::Line("Unknown HumanoidAnimation: " + name);
        return {};
    }
    return name;
}

std::string RandomDeath() { return EffectRandom::Percent(50) ? "Death1" : "Death2"; }

std::string DeathOf(std::string_view part)
{
    if (part.find("Arm") != part.npos)
        return EffectRandom::Percent(75) ? RandomDeath() : EffectRandom::Percent(50) ? "DeathArm1" : "DeathArm2";
    return part.find("Leg") != part.npos ? "Death1" : RandomDeath();
}
}

void HumanoidAnimationController::OnCreate()
{
    Receive("SyncGait", &HumanoidAnimationController::SyncGait, From::Owner);
    Receive("PlayAnimation", &HumanoidAnimationController::PlayAnimation, From::Master);
    Receive("PlayUpperBodyAnimationInternal", &HumanoidAnimationController::PlayUpperBodyAnimationInternal, From::Owner);
    Receive("PlayLeapingAnimationInternal", &HumanoidAnimationController::PlayLeapingAnimationInternal, From::Owner);
    Receive("PlayStunAnimationInternal", &HumanoidAnimationController::PlayStunAnimationInternal, Authority::OwnerOrMaster(*this));
    Receive("PlayFullbodyAnimationInternal", &HumanoidAnimationController::PlayFullbodyAnimationInternal, Authority::OwnerOrMaster(*this));
    Receive("PlayReloadAnimationInternal", &HumanoidAnimationController::PlayReloadAnimationInternal, Authority::OwnerOrMaster(*this));
}

void HumanoidAnimationController::OnEnable() { m_LastPlace = Object().Position().x; }

/// The gaits play as fast as the ground goes by, on every machine: no foot slides, whatever made him faster or slower.
void HumanoidAnimationController::OnFrame()
{
    const float place = Object().Position().x;
    const float way = (place - std::exchange(m_LastPlace, place)) * Animator().Object().Right().x;
    if (Time::Delta() <= 0 || std::abs(way) > LongestStep)
        return;
    m_GroundSpeed = Lerp(m_GroundSpeed, way / Time::Delta(), std::min(Time::Delta() / StrideChangeSeconds, 1.0f));
    Animator().SetGroundSpeed(m_GroundSpeed);
    if (!IsMine())
        SetWalking(std::abs(m_GroundSpeed) > SlowestWalk);
    else if (std::exchange(m_ToldGait, m_Gait) != m_Gait)
        Send("SyncGait", To::Others, m_Gait);
}

void HumanoidAnimationController::SetGait(Gait gait, bool on)
{
    const int next = on ? m_Gait | gait : m_Gait & ~gait;
    if (next != m_Gait)
        SyncGait(next);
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

bool HumanoidAnimationController::IsRefused(std::string_view what) const
{
    if (!Get<Health>()->Dead())
        return false;
    Log::Line("Skip Animation on dead: " + std::string(what));
    return true;
}

void HumanoidAnimationController::PlayAnimation(HumanoidAnimation animation)
{
    if (IsRefused(std::to_string(static_cast<int>(animation))))
        return;
    if (IsMaster())
        Send("PlayAnimation", To::Others, animation);
    Animator().CrossFade(GetAnimationName(animation), 0.1f);
}

void HumanoidAnimationController::PlayUpperBodyAnimation(HumanoidAnimation animation)
{
    if (IsRefused(std::to_string(static_cast<int>(animation))))
        return;
    PlayUpperBodyAnimationInternal(animation);
    Send("PlayUpperBodyAnimationInternal", To::Others, animation);
}

/// The legs walk again, if a whole-body motion held them.
void HumanoidAnimationController::PlayUpperBodyAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::BreakOff(*Get<HumanoidBaseController>());
    EnableWalkLayer();
    Animator().CrossFade(GetAnimationName(animation), 0.1f, UpperLayer);
}

void HumanoidAnimationController::SetWeaponDrawAnimation(const WeaponBase& weapon)
{
    if (!IsRefused("Weapon Draw"))
        PlayUpperBodyAnimation(MotionFor(weapon, Doing::Draw));
}

void HumanoidAnimationController::SetWeaponStandAnimation(const WeaponBase& weapon)
{
    if (!IsRefused("Weapon Stand"))
        PlayUpperBodyAnimation(MotionFor(weapon, Doing::Idle));
}

void HumanoidAnimationController::SetStealthStandAnimation(const WeaponBase& weapon)
{
    if (!IsRefused("Stealth Stand"))
        PlayUpperBodyAnimation(MotionFor(weapon, Doing::IdleStealth));
}

void HumanoidAnimationController::PlayPatrolAnimation(const WeaponBase& weapon)
{
    if (!IsRefused("Patrol"))
        PlayUpperBodyAnimation(MotionFor(weapon, Doing::Patrol));
}

void HumanoidAnimationController::PlayStumbleAnimation(const WeaponBase* weapon)
{
    if (weapon)
        PlayUpperBodyAnimation(MotionFor(*weapon, Doing::Stumble));
}

void HumanoidAnimationController::PlayFireAnimationLocally(const WeaponBase& weapon)
{
    if (!IsRefused("Fire Animation Locally") && weapon.m_PlayFireAnimation)
        PlayUpperBodyAnimationInternal(MotionFor(weapon, Doing::Fire));
}

void HumanoidAnimationController::PlayLeapingAnimation(const WeaponBase& weapon)
{
    if (IsRefused("Leaping"))
        return;
    PlayLeapingAnimationInternal(MotionFor(weapon, Doing::Leap));
    Send("PlayLeapingAnimationInternal", To::Others, MotionFor(weapon, Doing::Leap));
}

void HumanoidAnimationController::PlayLeapingAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::BreakOff(*Get<HumanoidBaseController>());
    m_CoPlayLeapingAnimation.Stop();
    m_CoPlayLeapingAnimation = Start(CoPlayLeapingAnimation(animation));
}

Routine HumanoidAnimationController::CoPlayLeapingAnimation(HumanoidAnimation animation)
{
    Animator().CrossFade(GetAnimationName(animation), 0.01f, UpperLayer);
    Animator().CrossFade("Leap", 0.01f, WalkLayer);
    co_await Seconds(LeapSeconds);
}

void HumanoidAnimationController::SetCrouching(bool crouching)
{
    if (!m_CoPlayLeapingAnimation.IsRunning())
        SetGait(Gait::Crouching, crouching);
}

void HumanoidAnimationController::PlayStunAnimation()
{
    if (!IsRefused("Stun"))
        Send("PlayStunAnimationInternal", To::All);
}

void HumanoidAnimationController::PlayStunAnimationInternal() { Animator().CrossFade("Stunned", 0.5f, UpperLayer); }

void HumanoidAnimationController::PlayFullbodyAnimation(HumanoidAnimation animation)
{
    if (!IsRefused(std::to_string(static_cast<int>(animation))))
        Send("PlayFullbodyAnimationInternal", To::All, animation);
}

void HumanoidAnimationController::PlayFullbodyAnimationInternal(HumanoidAnimation animation)
{
    ReloadProps::BreakOff(*Get<HumanoidBaseController>());
    PlayWhole(GetAnimationName(animation), 0.1f);
}

/// The legs too: nothing of the walk shows through.
void HumanoidAnimationController::PlayWhole(std::string_view state, float seconds)
{
    DisableWalkLayer();
    Animator().CrossFade(state, seconds);
}

void HumanoidAnimationController::PlayTakeDownVictimAnimation() { PlayWhole("TakeDownVictim", 0.01f); }

void HumanoidAnimationController::PlayDeadAnimation(std::string_view part)
{
    const bool losesLimbs = GameSettingManager::Instance().m_BodyAmputation != VFX::BodyAmputation::Off;
    PlayWhole(losesLimbs && !part.empty() ? DeathOf(part) : RandomDeath(), 0.01f);
}

void HumanoidAnimationController::PlayReloadAnimation(HumanoidAnimation animation, int weaponID, float playSpeed)
{
    Send("PlayReloadAnimationInternal", To::All, animation, weaponID, playSpeed);
}

void HumanoidAnimationController::PlayReloadAnimationInternal(HumanoidAnimation animation, int weaponID, float playSpeed)
{
    const auto identity = NetworkIdentity::Find(weaponID);
    const auto weapon = identity ? identity->Get<WeaponBase>() : nullptr;
    if (!weapon) {
        Log::Line("No Weapon Found: " + std::to_string(weaponID) + " for " + GetAnimationName(animation));
        return;
    }
    if (Animator().IsIn(GetAnimationName(HumanoidAnimation::TakeDown)))
        return;    // his hands hold somebody; the rounds go in unseen
    Get<HumanoidBaseController>()->m_ReloadWeapon = weapon;
    Animator().SetFloat("ReloadSpeed", playSpeed);
    Animator().CrossFade(GetAnimationName(animation), 0.01f);
}

void HumanoidAnimationController::Reset()
{
    Animator().Rebind();
    m_Gait = m_ToldGait = 0;
    EnableWalkLayer();
    Animator().CrossFade("Cleanup", 0.01f, UpperLayer);
    Animator().CrossFade("Cleanup", 0.01f, WalkLayer);
}
}
