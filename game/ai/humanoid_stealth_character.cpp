#include "game/ai/humanoid_stealth_character.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_manager.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/player/interactor.h"
#include "game/player/player_controller.h"
#include "game/scenery/guard_post.h"
#include "game/weapons/damage_giver.h"

namespace Korvane {
using AI::AIState;
using Weapon::DamageType;

namespace {
constexpr float PatrolSpeed = 0.15f, HoldSeconds = 10, ArrivalDistance = 0.5f;
constexpr float ReportDistance = 12.5f, ReportSeconds = 5;    // who is farther away is reported first
constexpr float WakeDistance = 12.5f, SilentWakeDistance = 4;
constexpr float DoubtFactor = 1.5f;    // of the time before his first shot, until the alarm
constexpr float TakeDownSeconds = 2.2f;

StealthModeBase& Mode() { return *GameModeBase::Instance()->As<StealthModeBase>(); }
bool IsLoud() { return Mode().m_StealthStatus == StealthStatus::Loud; }
}

void HumanoidStealthCharacter::OnCreate()
{
    Base::OnCreate();
    ReceiveOnMaster("TakeDown", &HumanoidStealthCharacter::TakeDown, FromUsersOf(*this));
    Receive("SyncTakeDown", &HumanoidStealthCharacter::SyncTakeDown, From::Master);
}

void HumanoidStealthCharacter::TakePost(const StealthEnemySpawnPoint& post)
{
    const float place = post.Object().Position().x;
    m_IdleFacingLeft = post.m_LookingLeft;
    m_PatrolPoints = {place};
    for (const float point : post.m_PatrolPoints)
        m_PatrolPoints.push_back(place + point);
    StealthDetector().SetAIState(post.m_PatrolPoints.empty() ? AIState::Idle : AIState::Patrol);
}

void HumanoidStealthCharacter::OnReady()
{
    Base::OnReady();
    BeginWatch();
}

void HumanoidStealthCharacter::OnReinitialize()
{
    Base::OnReinitialize();
    if (HasControl())
        BeginWatch();
}

void HumanoidStealthCharacter::BeginWatch()
{
    m_Reporting = m_IsBeingTakenDown = m_DontMoveOnLoud = m_PatrolFacingLeft = false;
    m_CurrentPatrolPointIndex = 0;
    m_PatrolHold = true;
    m_PatrolHoldTime = 0;
    auto& detector = StealthDetector();
    detector.Forget();
    detector.SetEnabled(true);
    detector.OnAIStateChanged().Remove(this, &HumanoidStealthCharacter::HandleAIStateChange);
    detector.OnAIStateChanged().Add(this, &HumanoidStealthCharacter::HandleAIStateChange);
    Health().OnHit().Add(this, &HumanoidStealthCharacter::HandleHit);
}

bool HumanoidStealthCharacter::IsWatching() const { return StealthDetector().State() != AIState::Detected; }

// What he does.

void HumanoidStealthCharacter::OnFrame()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (!IsWatching()) {
        m_Gunnery.m_PredelayTimeToAttack = m_PredelayTimeWhenLoud * (IsLoud() ? 1 : DoubtFactor);
        return Base::OnFrame();
    }
    StealthDetector().m_FacingLeft = StealthDetector().State() == AIState::Idle ? m_IdleFacingLeft : m_PatrolFacingLeft;
}

void HumanoidStealthCharacter::OnPhysicsStep()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (!IsWatching()) {
        if (!m_DontMoveOnLoud)
            Base::OnPhysicsStep();
        return;
    }
    if (IsActing() && m_Active && !Stunned() && StealthDetector().State() == AIState::Patrol)
        Patrol();
}

/// He stands at each point for a while, and walks to the next one then.
void HumanoidStealthCharacter::Patrol()
{
    auto& animation = HumanoidAnimationController();
    if (m_PatrolHold) {
        m_PatrolHoldTime += Time::Delta();
        if (m_PatrolHoldTime < HoldSeconds)
            return;
        m_PatrolHold = false;
        m_PatrolHoldTime = 0;
        m_CurrentPatrolPointIndex = (m_CurrentPatrolPointIndex + 1) % m_PatrolPoints.size();
        animation.PlayPatrolAnimation(*CurrentWeapon());
    }
    const float way = m_PatrolPoints[m_CurrentPatrolPointIndex] - Object().Position().x;
    m_PatrolHold = std::abs(way) <= ArrivalDistance;
    animation.SetWalking(!m_PatrolHold);
    if (m_PatrolHold)
        return animation.SetStealthStandAnimation(*CurrentWeapon());
    m_PatrolFacingLeft = way < 0;
    animation.SetMoveSpeed(1);
    CharacterController().Move(way < 0 ? -PatrolSpeed : PatrolSpeed, false);
}

void HumanoidStealthCharacter::OnLateFrame()
{
    if (m_HeldAt)
        Object().SetPosition(m_HeldAt->Position());
    if (!IsMaster() || !IsWatching())
        Base::OnLateFrame();
    else if (IsActing())
        Face(StealthDetector().m_FacingLeft);
}

// What he notices.

void HumanoidStealthCharacter::HandleAIStateChange(AIState state)
{
    auto* weapon = CurrentWeapon();
    if (Health().Dead() || !weapon)
        return;
    auto& animation = HumanoidAnimationController();
    if (state != AIState::Detected) {
        animation.SetStealthStandAnimation(*weapon);
        return;
    }
    const bool isNear = std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(), [this](const auto& player) {
        return GetDistance(player->Object().Position()) <= ReportDistance;
    });
    if (!IsLoud() && !isNear) {
        m_CoReporting.Stop();
        m_CoReporting = Start(CoReportSuspicious());
    } else {
        animation.SetWeaponStandAnimation(*weapon);
    }
    WakeUpNearByEnemies(WakeDistance);
}

/// Five seconds to stop him.
Routine HumanoidStealthCharacter::CoReportSuspicious()
{
    m_Reporting = true;
    HumanoidAnimationController().SetWalking(false);
    HumanoidAnimationController().PlayReportingAnimation();
    co_await Seconds(ReportSeconds);
    if (Health().Dead())
        co_return;
    m_Reporting = false;
    if (CurrentWeapon())
        HumanoidAnimationController().SetWeaponStandAnimation(*CurrentWeapon());
    Mode().SwitchStealthToLoud();
}

void HumanoidStealthCharacter::WakeUpNearByEnemies(float detectDistance) const
{
    const Vec2 place = Object().Position();
    const auto others = Mode().StealthEnemies();    // one may wake the next
    for (const auto& other : others) {
        if (other->IsActive() && other->State() != AIState::Detected && GetDistance(other->Object().Position()) <= detectDistance &&
            (other->m_CanBeNoticedByBothDirection || other->Faces(place)))
            other->Detect();
    }
}

/// Nobody leaps away from whom he doesn't know of yet.
void HumanoidStealthCharacter::OnHit(DamageType damageType, float damage, float damageGiverDistance)
{
    if (!IsWatching())
        Base::OnHit(damageType, damage, damageGiverDistance);
}

/// The first shot that doesn't kill him. An infiltrator at his best needs no second one.
void HumanoidStealthCharacter::HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo)
{
    if (health.Dead() || health.Value() <= 0)
        return;
    health.OnHit().Remove(this, &HumanoidStealthCharacter::HandleHit);
    const auto identity = NetworkIdentity::Find(damageInfo.AttackerViewID);
    const auto attacker = identity ? identity->Get<PlayerController>() : nullptr;
    if (attacker && IsWatching() && IsPrivileged(attacker->OwnerNumber(), PerkType::Infiltrator)) {
        health.Kill();
        return;
    }
    m_Reporting = false;
    StealthDetector().Detect();
}

void HumanoidStealthCharacter::Stun(float seconds)
{
    Base::Stun(seconds);
    HumanoidAnimationController().SetWalking(false);
    StealthDetector().SetEnabled(false);
}

/// He knows now that somebody is there.
void HumanoidStealthCharacter::OnRecovered()
{
    StealthDetector().SetEnabled(true);
    StealthDetector().Detect();
}

// His end.

void HumanoidStealthCharacter::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    m_CoReporting.Stop();
    m_Reporting = false;
    StealthDetector().SetEnabled(false);
    if (IsMaster())
        WakeUpNearByEnemies(damageType == DamageType::TakeDown ? SilentWakeDistance : WakeDistance);
}

bool HumanoidStealthCharacter::CanTakeDown() const
{
    return Health().Alive() && IsWatching() && StealthDetector().TargetVisibleTime() <= 0 && !StealthDetector().IsAlert();
}

void HumanoidStealthCharacter::TakeDown(int attackerViewID, bool flip)
{
    if (!IsMaster()) {
        Send("TakeDown", To::Master, attackerViewID, flip);
        return;
    }
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto actor = attacker ? attacker->GetInChildren<ITakeDownActor>() : nullptr;
    if (!actor || !CanTakeDown())
        return;
    m_IsBeingTakenDown = true;
    m_Gunnery.Turn(flip);
    FollowFacing();
    Body().SetSimulated(false);
    Send("SyncTakeDown", To::All, attackerViewID);
    Health().TakeDamage(
        {.AttackerViewID = attackerViewID, .Damage = std::numeric_limits<float>::max(), .DamageType = DamageType::TakeDown});
    KillReport report;
    report.AddIfDead(Health());
    report.Raise(attackerViewID, 0, Weapon::WeaponType::Melee);
    CallLater(TakeDownSeconds, [this] { Body().SetSimulated(true); });
}

void HumanoidStealthCharacter::SyncTakeDown(int attackerViewID)
{
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto actor = attacker ? attacker->GetInChildren<ITakeDownActor>() : nullptr;
    if (!actor)
        return;
    m_HeldAt = actor->TakeDownVictimPosition();
    Object().SetPosition(m_HeldAt->Position());
    CallLater(TakeDownSeconds, [this] { m_HeldAt = nullptr; });
}
}
