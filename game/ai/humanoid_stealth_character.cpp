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
constexpr float PatrolSpeed = 0.15f;              // 1 is 10 units a second
constexpr float HoldSeconds = 10;                 // how long a guard stands at each patrol point
constexpr float ArrivalDistance = 0.5f;           // units
constexpr float MinReportDistance = 12.5f;        // units; if a player is nearer, the guard fights immediately, without a report
constexpr float ReportSeconds = 5;                // duration of a report, which ends with the alarm
constexpr float WakeDistance = 12.5f;             // units; guards this near notice when a guard detects a player or dies
constexpr float SilentWakeDistance = 4;           // units; only guards this near notice a takedown
constexpr float DelayFactorBeforeAlarm = 1.5f;    // before the alarm, a guard waits this many times longer until his first shot
constexpr float TakeDownSeconds = 2.2f;

StealthModeBase& Mode() { return *GameModeBase::Instance()->As<StealthModeBase>(); }
/// Whether the alarm was raised in this mission.
bool IsAlarmRaised() { return Mode().m_StealthStatus == StealthStatus::Loud; }
}

void HumanoidStealthCharacter::OnCreate()
{
    Base::OnCreate();
    ReceiveOnMaster("TakeDown", &HumanoidStealthCharacter::TakeDown, FromUsersOf(*this));
    Receive("SyncTakeDown", &HumanoidStealthCharacter::SyncTakeDown, From::Master);
}

/// Lets the guard stand or patrol as the spawn point says.
void HumanoidStealthCharacter::TakePost(const StealthEnemySpawnPoint& post)
{
    const float postX = post.Object().Position().x;
    m_IdleFacingLeft = post.m_LookingLeft;
    m_PatrolPoints = {postX};
    for (const float offset : post.m_PatrolPoints)    // those of the post are relative to it, those of the guard aren't
        m_PatrolPoints.push_back(postX + offset);
    const bool patrols = !post.m_PatrolPoints.empty();
    StealthDetector().SetAIState(patrols ? AIState::Patrol : AIState::Idle);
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

/// Resets the guard at the start of each life: he hasn't noticed anybody and stands at his first patrol point.
void HumanoidStealthCharacter::BeginWatch()
{
    m_Reporting = m_IsBeingTakenDown = m_DontMoveOnLoud = m_PatrolFacingLeft = false;
    m_CurrentPatrolPointIndex = 0;
    m_PatrolHold = true;
    m_PatrolHoldTime = 0;
    auto& detector = StealthDetector();
    detector.Reset();
    detector.SetEnabled(true);
    // A guard from the pool still has this listener from his previous life. Those for hits were removed when he died.
    detector.OnAIStateChanged().Remove(this, &HumanoidStealthCharacter::HandleAIStateChange);
    detector.OnAIStateChanged().Add(this, &HumanoidStealthCharacter::HandleAIStateChange);
    Health().OnHit().Add(this, &HumanoidStealthCharacter::HandleHit);
}

bool HumanoidStealthCharacter::IsUnaware() const { return StealthDetector().State() != AIState::Detected; }

/// Lets a guard who has detected a player fight like an ordinary soldier. For all others, only sets the side to which their detector looks:
/// that of their post or of their patrol.
void HumanoidStealthCharacter::OnFrame()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (!IsUnaware()) {
        const float delayFactor = IsAlarmRaised() ? 1 : DelayFactorBeforeAlarm;    // before the alarm, his first shot comes later
        m_Gunnery.m_PredelayTimeToAttack = m_PredelayTimeWhenLoud * delayFactor;
        Base::OnFrame();
        return;
    }
    const bool standsAtPost = StealthDetector().State() == AIState::Idle;
    StealthDetector().m_FacingLeft = standsAtPost ? m_IdleFacingLeft : m_PatrolFacingLeft;
}

/// Lets a guard who has detected a player move like an ordinary soldier. Other guards patrol if their post requires it.
void HumanoidStealthCharacter::OnPhysicsStep()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (!IsUnaware()) {
        if (!m_DontMoveOnLoud)    // some guards fight where they stand
            Base::OnPhysicsStep();
        return;
    }
    if (IsActing() && m_Active && !Stunned() && StealthDetector().State() == AIState::Patrol)
        Patrol();
}

/// Lets the guard stand at a patrol point for some time, and then walk to the next one.
void HumanoidStealthCharacter::Patrol()
{
    auto& animation = HumanoidAnimationController();
    if (m_PatrolHold) {    // he stands at a patrol point
        m_PatrolHoldTime += Time::Delta();
        if (m_PatrolHoldTime < HoldSeconds)
            return;
        m_PatrolHold = false;
        m_PatrolHoldTime = 0;
        m_CurrentPatrolPointIndex = (m_CurrentPatrolPointIndex + 1) % m_PatrolPoints.size();
        animation.PlayPatrolAnimation(*CurrentWeapon());
    }
    const float offsetToPoint = m_PatrolPoints[m_CurrentPatrolPointIndex] - Object().Position().x;
    m_PatrolHold = std::abs(offsetToPoint) <= ArrivalDistance;
    animation.SetWalking(!m_PatrolHold);
    if (m_PatrolHold) {
        animation.SetStealthStandAnimation(*CurrentWeapon());
        return;
    }
    constexpr bool jump = false;
    m_PatrolFacingLeft = offsetToPoint < 0;
    animation.SetMoveSpeed(1);
    CharacterController().Move(m_PatrolFacingLeft ? -PatrolSpeed : PatrolSpeed, jump);
}

/// Turns the guard. Before he has detected a player, he looks to the same side as his detector; after that, to his target.
void HumanoidStealthCharacter::OnLateFrame()
{
    if (m_HeldAt)    // an attacker holds him during a takedown
        Object().SetPosition(m_HeldAt->Position());
    if (!IsMaster() || !IsUnaware())
        Base::OnLateFrame();    // on other machines than the master's, shows the side that the master has sent
    else if (IsActing())
        Face(StealthDetector().m_FacingLeft);
}

// Detecting players, and waking other guards.

/// Called when the state of the guard's detector changes. When he has detected a player, he reports it before he fights. If a player is
/// near, or if the alarm has been raised already, he fights immediately, without a report. In both cases, he wakes guards nearby.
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
    const bool isPlayerNear = std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(), [this](const auto& player) {
        return GetDistance(player->Object().Position()) <= MinReportDistance;
    });
    const bool reportsFirst = !IsAlarmRaised() && !isPlayerNear;
    if (reportsFirst) {
        m_CoReporting.Stop();
        m_CoReporting = Start(CoReportSuspicious());
    } else {
        animation.SetWeaponStandAnimation(*weapon);    // raises the weapon; from now on, `OnFrame` lets him fight
    }
    WakeUpNearByEnemies(WakeDistance);
}

/// Plays the animation of the report and then raises the alarm. The alarm can only be prevented by killing the guard in time.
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
    Mode().SwitchStealthToLoud();    // raises the alarm
}

/// Makes guards and cameras within this distance detect the players, too.
void HumanoidStealthCharacter::WakeUpNearByEnemies(float detectDistance) const
{
    const Vec2 position = Object().Position();
    const auto detectors = Mode().StealthEnemies();    // a copy, because a guard who wakes up may wake others, too
    for (const auto& detector : detectors) {
        const bool canBeWoken = detector->IsActive() && detector->State() != AIState::Detected;
        const bool isNear = GetDistance(detector->Object().Position()) <= detectDistance;
        // `m_CanBeNoticedByBothDirection`: this guard can also wake the detector from behind.
        const bool noticesThisSide = detector->m_CanBeNoticedByBothDirection || detector->Faces(position);
        if (canBeWoken && isNear && noticesThisSide)
            detector->Detect();
    }
}

/// An unaware guard doesn't leap away, because he doesn't know of the attacker yet.
void HumanoidStealthCharacter::OnHit(DamageType damageType, float damage, float damageGiverDistance)
{
    if (!IsUnaware())
        Base::OnHit(damageType, damage, damageGiverDistance);
}

/// Handles the first hit that the guard survives. If it comes from a player with the infiltrator's privilege, it kills an unaware guard.
/// Otherwise the guard detects the players.
void HumanoidStealthCharacter::HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo)
{
    if (health.Dead() || health.Value() <= 0)
        return;
    health.OnHit().Remove(this, &HumanoidStealthCharacter::HandleHit);
    const auto identity = NetworkIdentity::Find(damageInfo.AttackerViewID);
    const auto attacker = identity ? identity->Get<PlayerController>() : nullptr;
    const bool hasPrivilege = attacker && IsPrivileged(attacker->OwnerNumber(), PerkType::Infiltrator);
    if (hasPrivilege && IsUnaware()) {
        health.Kill();
        return;
    }
    m_Reporting = false;    // a guard who is reporting fights back now, but `CoReportSuspicious` still raises the alarm
    StealthDetector().Detect();
}

void HumanoidStealthCharacter::Stun(float seconds)
{
    Base::Stun(seconds);
    HumanoidAnimationController().SetWalking(false);
    StealthDetector().SetEnabled(false);
}

/// After a stun, the guard knows that a player is there.
void HumanoidStealthCharacter::OnRecovered()
{
    StealthDetector().SetEnabled(true);
    StealthDetector().Detect();
}

/// Ends the guard's report, so that it raises no alarm. Guards nearby notice his death; after a takedown, only the very near ones do.
void HumanoidStealthCharacter::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    m_CoReporting.Stop();
    m_Reporting = false;
    StealthDetector().SetEnabled(false);
    if (!IsMaster())
        return;
    const bool isSilent = damageType == DamageType::TakeDown;
    WakeUpNearByEnemies(isSilent ? SilentWakeDistance : WakeDistance);
}

bool HumanoidStealthCharacter::CanTakeDown() const
{
    const bool seesPlayer = StealthDetector().TargetVisibleTime() > 0 || StealthDetector().IsAlert();
    return Health().Alive() && IsUnaware() && !seesPlayer;
}

/// Kills the guard while the attacker holds him. The master decides whether this is possible; other machines only send it the request.
void HumanoidStealthCharacter::TakeDown(int attackerViewID, bool faceLeft)
{
    if (!IsMaster()) {
        Send("TakeDown", To::Master, attackerViewID, faceLeft);
        return;
    }
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto actor = attacker ? attacker->GetInChildren<ITakeDownActor>() : nullptr;
    if (!actor || !CanTakeDown())
        return;
    m_IsBeingTakenDown = true;
    m_Gunnery.FaceNow(faceLeft);
    UpdateFacing();
    Body().SetSimulated(false);    // the attacker moves the body now
    Send("SyncTakeDown", To::All, attackerViewID);
    Health().TakeDamage(
        {.AttackerViewID = attackerViewID, .Damage = std::numeric_limits<float>::max(), .DamageType = DamageType::TakeDown});
    constexpr int noWeapon = 0;
    KillReport killReport;    // rewards the attacker for the kill
    killReport.AddIfDead(Health());
    killReport.Raise(attackerViewID, noWeapon, Weapon::WeaponType::Melee);
    CallLater(TakeDownSeconds, [this] { Body().SetSimulated(true); });    // the attacker lets go, and the corpse falls
}

/// Lets the attacker hold the guard for the duration of the takedown. Runs on all machines.
void HumanoidStealthCharacter::SyncTakeDown(int attackerViewID)
{
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    const auto actor = attacker ? attacker->GetInChildren<ITakeDownActor>() : nullptr;
    if (!actor)
        return;
    m_HeldAt = actor->TakeDownVictimPosition();    // `OnLateFrame` keeps the guard there
    Object().SetPosition(m_HeldAt->Position());
    CallLater(TakeDownSeconds, [this] { m_HeldAt = nullptr; });
}
}
