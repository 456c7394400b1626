#include "game/ai/humanoid_walker_controller.h"

#include "engine/core/random.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/room_kits.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr float StumbleSeconds = 0.5f;

/// Returns the highest bonus of the skill `LoadsOfMoney` among the players, in percent.
float GetCashChanceBonus()
{
    return MaxOfAllPlayers([](const PlayerKit& kit) { return kit.Bonus(Skill::LoadsOfMoney); });
}
}

void HumanoidWalkerController::OnCreate()
{
    Base::OnCreate();
    const auto isEnemy = [this](int) { return m_UnitTeam == UnitTeam::Enemy; };    // players can't make their allies stumble
    ReceiveOnMaster("Stumble", &HumanoidWalkerController::Stumble, isEnemy);
}

void HumanoidWalkerController::OnInitialize()
{
    Base::OnInitialize();
    m_CalculatedAttackDistanceOffset = Random::Float(m_MinRandomAttackDistanceOffset, m_MaxRandomAttackDistanceOffset);
}

/// Adds cash to the items that an enemy may drop. The skill `LoadsOfMoney` raises the chance. In sandbox modes, such as the shooting
/// range, enemies drop no cash.
void HumanoidWalkerController::OnReady()
{
    const auto mode = GameModeBase::Instance();
    const bool isSandbox = mode && mode->IsSandboxMode();
    if (m_UnitTeam != UnitTeam::Enemy || isSandbox)
        return;
    constexpr int baseChance = 1;    // percent
    const int cashChance = static_cast<int>(GetCashChanceBonus()) + baseChance;
    m_ItemDropInfoList.push_back({"Cash", cashChance});
}

bool HumanoidWalkerController::IsTargetInRange() const
{
    const Vec2 targetPosition = Target().Object->Position();
    return GetDistance(targetPosition) <= ActualAttackDistance() && AI::HasClearView(Object().Position(), targetPosition);
}

/// Called in each frame in which the soldier has a target. Fires at it while it is in range.
void HumanoidWalkerController::Engage()
{
    if (!IsTargetInRange()) {
        m_WasFoundTarget = false;
        m_Gunnery.RestartFirstShotDelay();
        HumanoidAnimationController().SetCrouching(false);
        return;
    }
    if (IsReloading() || m_Stunned) {
        m_Gunnery.RestartFirstShotDelay();
        return;
    }
    const bool beginsToFight = !m_WasFoundTarget;
    m_WasFoundTarget = true;
    if (beginsToFight)
        CheckCrouch();    // he may crouch, by chance, until the target is out of range
    m_Gunnery.AimAndFire();
}

/// Decides by chance whether the soldier crouches while the target is in range.
void HumanoidWalkerController::CheckCrouch()
{
    if (m_CrouchChance <= 0)
        return;
    const int chance = m_CrouchChance + ByDifficultyOr(0, m_CrouchBonus);
    HumanoidAnimationController().SetCrouching(Random::Percent(chance));
}

void HumanoidWalkerController::StopSprinting()
{
    HumanoidAnimationController().SetSprinting(false);
    HumanoidAnimationController().SetTacticalSprinting(false);
}

void HumanoidWalkerController::ShowSteps(float speedOnTheSpot)
{
    HumanoidAnimationController().SetMoveSpeed(speedOnTheSpot);
    HumanoidAnimationController().SetWalking(true);
}

void HumanoidWalkerController::Stun(float seconds)
{
    if (Health().Dead())
        return;
    m_CoStun.Stop();
    m_CoStun = Start(CoStun(seconds));
}

/// Stuns the soldier for `seconds`: in this time, he neither walks nor fires.
Routine HumanoidWalkerController::CoStun(float seconds)
{
    HumanoidAnimationController().PlayStunAnimation();
    m_Stunned = true;
    co_await Seconds(seconds);
    m_Stunned = false;
    if (m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);    // he holds the weapon again
    OnRecovered();
}

/// Makes the soldier stumble for a moment. Only the master controls AI soldiers, so other machines send it a request to do so.
void HumanoidWalkerController::Stumble()
{
    if (Health().Dead())
        return;
    if (!HasControl()) {
        Send("Stumble", To::Master);
        return;
    }
    m_CoStumble.Stop();
    m_CoStumble = Start(CoStumble());
}

Routine HumanoidWalkerController::CoStumble()
{
    HumanoidAnimationController().PlayStumbleAnimation(m_CurrentWeapon.Get());
    m_Stumbled = true;
    co_await Seconds(StumbleSeconds);
    m_Stumbled = false;
}

void HumanoidWalkerController::OnDead(DamageType damageType, float damageGiverDistance)
{
    Base::OnDead(damageType, damageGiverDistance);
    if (IsMaster())
        SpawnItems();
    m_CoStun.Stop();
    m_Stunned = false;
}

void HumanoidWalkerController::SpawnItems()
{
    for (const auto& drop : m_ItemDropInfoList) {
        if (Random::Percent(drop.chance))
            Send("SpawnItem", To::All, drop.itemName, m_ItemSpawnPosition->Position());
    }
}

/// Spawns this machine's own copy of the item, for its player. It lies where this machine shows the corpse, not at the master's position.
void HumanoidWalkerController::SpawnItem(std::string itemName, Vec2)
{
    Base::SpawnItem(std::move(itemName), m_ItemSpawnPosition->Position());
}
}
