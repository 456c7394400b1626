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
bool IsAlarmRaised() { return Mode().m_StealthStatus == StealthStatus::Loud; }

/// Returns the component that holds the victim during a takedown, or null if this attacker has none.
Ref<ITakeDownActor> FindTakeDownActor(int attackerViewID)
{
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    return attacker ? attacker->GetInChildren<ITakeDownActor>() : nullptr;
}

/// Whether the attacker is a player who kills unaware guards with one hit.
bool HasInfiltratorPrivilege(int attackerViewID)
{
    const auto identity = NetworkIdentity::Find(attackerViewID);
    const auto attacker = identity ? identity->Get<PlayerController>() : nullptr;
    return attacker && IsPrivileged(attacker->OwnerNumber(), PerkType::Infiltrator);
}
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
    for (const float offsetFromPost : post.m_PatrolPoints)
        m_PatrolPoints.push_back(postX + offsetFromPost);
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
    m_Reporting = false;
    m_IsBeingTakenDown = false;
    m_DontMoveOnLoud = false;    // a mission may set it after the spawn
    m_PatrolFacingLeft = false;
    m_CurrentPatrolPointIndex = 0;
    m_PatrolHold = true;
    m_PatrolHoldTime = 0;
    auto& detector = StealthDetector();
    detector.Reset();
    detector.SetEnabled(true);
    // Removes the listeners first, because a guard who comes from the pool may still have those of his last life.
    detector.OnAIStateChanged().Remove(this, &HumanoidStealthCharacter::HandleAIStateChange);
    Health().OnHit().Remove(this, &HumanoidStealthCharacter::HandleHit);
    detector.OnAIStateChanged().Add(this, &HumanoidStealthCharacter::HandleAIStateChange);
    Health().OnHit().Add(this, &HumanoidStealthCharacter::HandleHit);
}

bool HumanoidStealthCharacter::IsUnaware() const { return StealthDetector().State() != AIState::Detected; }

/// Lets a guard who has detected a player fight like an ordinary soldier. Until then, he only watches the side that he faces.
void HumanoidStealthCharacter::OnFrame()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (IsUnaware()) {
        auto& detector = StealthDetector();
        const bool standsAtPost = detector.State() == AIState::Idle;
        detector.m_FacingLeft = standsAtPost ? m_IdleFacingLeft : m_PatrolFacingLeft;
        return;
    }
    float firstShotDelay = m_PredelayTimeWhenLoud;
    if (!IsAlarmRaised())
        firstShotDelay *= DelayFactorBeforeAlarm;
    m_Gunnery.m_PredelayTimeToAttack = firstShotDelay;
    Base::OnFrame();
}

/// Lets a guard who has detected a player move like an ordinary soldier. Until then, he patrols, or stands at his post.
void HumanoidStealthCharacter::OnPhysicsStep()
{
    if (m_Reporting || m_IsBeingTakenDown)
        return;
    if (IsUnaware()) {
        const bool isOnPatrol = StealthDetector().State() == AIState::Patrol;
        const bool isAIOn = m_Active;
        if (isOnPatrol && IsReadyOnMaster() && isAIOn && !Stunned())
            Patrol();
        return;
    }
    const bool staysAtPost = m_DontMoveOnLoud;
    if (!staysAtPost)
        Base::OnPhysicsStep();
}

/// Lets the guard stand at a patrol point for some time, and then walk to the next one.
void HumanoidStealthCharacter::Patrol()
{
    const bool standsAtPoint = m_PatrolHold;
    if (standsAtPoint) {
        m_PatrolHoldTime += Time::Delta();
        if (m_PatrolHoldTime < HoldSeconds)
            return;
        m_PatrolHoldTime = 0;
        m_CurrentPatrolPointIndex = (m_CurrentPatrolPointIndex + 1) % m_PatrolPoints.size();
        HumanoidAnimationController().PlayPatrolAnimation(*CurrentWeapon());
    }
    const bool hasArrived = WalkToPatrolPoint();
    m_PatrolHold = hasArrived;
}

/// Moves the guard a step towards his patrol point. If he has arrived, lets him stand and returns true.
bool HumanoidStealthCharacter::WalkToPatrolPoint()
{
    auto& animation = HumanoidAnimationController();
    const float offsetToPoint = m_PatrolPoints[m_CurrentPatrolPointIndex] - Object().Position().x;
    const bool hasArrived = std::abs(offsetToPoint) <= ArrivalDistance;
    if (hasArrived) {
        animation.SetWalking(false);
        animation.SetStealthStandAnimation(*CurrentWeapon());
        return true;
    }
    m_PatrolFacingLeft = offsetToPoint < 0;
    ShowSteps();
    CharacterController().Move(m_PatrolFacingLeft ? -PatrolSpeed : PatrolSpeed);
    return false;
}

/// Keeps a guard who is being taken down at his attacker's hands, and turns the guard. An unaware one faces the side that he watches.
void HumanoidStealthCharacter::OnLateFrame()
{
    if (m_HeldAt)
        Object().SetPosition(m_HeldAt->Position());
    const bool isWatching = IsReadyOnMaster() && IsUnaware();
    if (isWatching)
        Face(StealthDetector().m_FacingLeft);
    else
        Base::OnLateFrame();
}

// Detecting players, and waking other guards.

/// Called on the master when the state of the guard's detector changes. If he has detected a player, he reports the player or fights, and
/// wakes the guards nearby.
void HumanoidStealthCharacter::HandleAIStateChange(AIState state)
{
    auto* weapon = CurrentWeapon();
    if (Health().Dead() || !weapon)
        return;
    if (state != AIState::Detected) {
        HumanoidAnimationController().SetStealthStandAnimation(*weapon);
        return;
    }
    if (ShouldReport()) {
        m_CoReporting.Stop();
        m_CoReporting = Start(CoReportSuspicious());
    } else {
        HumanoidAnimationController().SetWeaponStandAnimation(*weapon);    // raises the weapon for the fight
    }
    WakeUpNearByEnemies(WakeDistance);
}

/// Whether the guard reports a detected player before he fights. He doesn't if a player is near, or if the alarm has already been raised.
bool HumanoidStealthCharacter::ShouldReport() const
{
    const bool isPlayerNear = std::ranges::any_of(InGameManager::Instance().GetAlivePlayers(), [this](const auto& player) {
        return GetDistance(player->Object().Position()) <= MinReportDistance;
    });
    return !IsAlarmRaised() && !isPlayerNear;
}

/// Plays the animation of the report and then raises the alarm. The alarm can only be prevented by killing the guard in time.
Routine HumanoidStealthCharacter::CoReportSuspicious()
{
    m_Reporting = true;
    HumanoidAnimationController().SetWalking(false);
    HumanoidAnimationController().PlayReportingAnimation();
    co_await Seconds(ReportSeconds);    // `OnDead` stops this routine
    m_Reporting = false;
    if (CurrentWeapon())
        HumanoidAnimationController().SetWeaponStandAnimation(*CurrentWeapon());
    Mode().SwitchStealthToLoud();    // raises the alarm
}

/// Makes the guards and cameras within this distance detect the players, too. Some of them only do so if they face this guard.
void HumanoidStealthCharacter::WakeUpNearByEnemies(float maxDistance) const
{
    const Vec2 position = Object().Position();
    const auto detectors = Mode().StealthEnemies();    // a copy, because `Detect` could change the list
    for (const auto& detector : detectors) {
        const bool isUnaware = detector->IsActive() && detector->State() != AIState::Detected;
        const bool isNear = GetDistance(detector->Object().Position()) <= maxDistance;
        const bool canBeWokenFromBehind = detector->m_CanBeNoticedByBothDirection;
        if (isUnaware && isNear && (canBeWokenFromBehind || detector->Faces(position)))
            detector->Detect();
    }
}

/// An unaware guard doesn't leap away, because he doesn't know of the attacker yet.
void HumanoidStealthCharacter::OnHit(DamageType damageType, float damage, float damageGiverDistance)
{
    if (!IsUnaware())
        Base::OnHit(damageType, damage, damageGiverDistance);
}

/// Handles the first hit that the guard survives: he detects the players. Players with the privilege of the perk `Infiltrator` kill an
/// unaware guard with this hit.
void HumanoidStealthCharacter::HandleHit(Korvane::Health& health, const Weapon::DamageInfo& damageInfo)
{
    const bool isDeadlyHit = health.Value() <= 0;    // `Dead` only becomes true after this event
    if (health.Dead() || isDeadlyHit)
        return;
    health.OnHit().Remove(this, &HumanoidStealthCharacter::HandleHit);
    if (HasInfiltratorPrivilege(damageInfo.AttackerViewID) && IsUnaware()) {
        health.Kill();
        return;
    }
    m_Reporting = false;    // so that he can fight; `CoReportSuspicious` keeps running and still raises the alarm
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

/// Ends the guard's report, which then raises no alarm, and wakes the guards nearby. A takedown only wakes the very near ones.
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

/// Kills the guard while the attacker holds him. Other machines than the master only send the master a request to do so.
void HumanoidStealthCharacter::TakeDown(int attackerViewID, bool faceLeft)
{
    if (!IsMaster()) {
        Send("TakeDown", To::Master, attackerViewID, faceLeft);
        return;
    }
    if (!FindTakeDownActor(attackerViewID) || !CanTakeDown())
        return;
    m_IsBeingTakenDown = true;
    m_Gunnery.FaceNow(faceLeft);
    ShowFacing();
    Body().SetSimulated(false);                       // the attacker moves the body now
    Send("SyncTakeDown", To::All, attackerViewID);    // moves the guard to the attacker's hands
    KillInTakeDown(attackerViewID);
    CallLater(TakeDownSeconds, [this] { Body().SetSimulated(true); });    // the attacker lets go, and the corpse falls
}

/// Kills the guard, and reports the kill to the match, which rewards the attacker.
void HumanoidStealthCharacter::KillInTakeDown(int attackerViewID)
{
    constexpr float deadlyDamage = std::numeric_limits<float>::max();
    Health().TakeDamage({.AttackerViewID = attackerViewID, .Damage = deadlyDamage, .DamageType = DamageType::TakeDown});
    constexpr int noWeapon = 0;
    KillReport report;
    report.AddIfDead(Health());
    report.Raise(attackerViewID, noWeapon, Weapon::WeaponType::Melee);
}

/// Lets the attacker hold the guard for the duration of the takedown. Runs on all machines.
void HumanoidStealthCharacter::SyncTakeDown(int attackerViewID)
{
    const auto actor = FindTakeDownActor(attackerViewID);
    if (!actor)
        return;
    m_HeldAt = actor->TakeDownVictimPosition();    // `OnLateFrame` keeps the guard there
    // Already now, because he dies before the next `OnLateFrame`, and his death wakes the guards near his position.
    Object().SetPosition(m_HeldAt->Position());
    CallLater(TakeDownSeconds, [this] { m_HeldAt = nullptr; });
}
}
