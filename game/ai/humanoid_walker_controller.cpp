#include "game/ai/humanoid_walker_controller.h"

#include "engine/core/random.h"
#include "game/frame/by_difficulty.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/player/friends_kit.h"

namespace Korvane {
using Weapon::DamageType;

namespace {
constexpr float StumbleSeconds = 0.5f;

float LuckWithMoney()
{
    return MostOfAll([](const PlayerKit& kit) { return kit.Of(Skill::LoadsOfMoney); });
}
}

void HumanoidWalkerController::OnCreate()
{
    Base::OnCreate();
    ReceiveOnMaster("Stumble", &HumanoidWalkerController::Stumble, [this](int) { return m_UnitTeam == UnitTeam::Enemy; });
}

void HumanoidWalkerController::OnInitialize()
{
    Base::OnInitialize();
    m_CalculatedAttackDistanceOffset = Random::Float(m_MinRandomAttackDistanceOffset, m_MaxRandomAttackDistanceOffset);
}

void HumanoidWalkerController::OnReady()
{
    const auto mode = GameModeBase::Instance();
    if (m_UnitTeam == UnitTeam::Enemy && !(mode && mode->IsSandboxMode()))
        m_ItemDropInfoList.push_back({"Cash", static_cast<int>(LuckWithMoney()) + 1});
}

// Whom he shoots at.

bool HumanoidWalkerController::IsTargetInRange() const
{
    const Vec2 place = Target().Place->Position();
    return GetDistance(place) <= ActualAttackDistance() && AI::HasClearView(Object().Position(), place);
}

void HumanoidWalkerController::Engage()
{
    if (!IsTargetInRange()) {
        m_WasFoundTarget = false;
        m_Gunnery.LowerWeapon();
        HumanoidAnimationController().SetCrouching(false);
        return;
    }
    if (IsReloading() || m_Stunned) {
        m_Gunnery.LowerWeapon();
        return;
    }
    if (!std::exchange(m_WasFoundTarget, true))
        CheckCrouch();
    m_Gunnery.AimAndFire();
}

void HumanoidWalkerController::CheckCrouch()
{
    if (m_CrouchChance > 0)
        HumanoidAnimationController().SetCrouching(Random::Percent(m_CrouchChance + ByDifficultyOr(0, m_CrouchBonus)));
}

void HumanoidWalkerController::StopSprinting()
{
    HumanoidAnimationController().SetSprinting(false);
    HumanoidAnimationController().SetTacticalSprinting(false);
}

// Flashes and blows.

void HumanoidWalkerController::Stun(float seconds)
{
    if (Health().Dead())
        return;
    m_CoStun.Stop();
    m_CoStun = Start(CoStun(seconds));
}

Routine HumanoidWalkerController::CoStun(float seconds)
{
    HumanoidAnimationController().PlayStunAnimation();
    m_Stunned = true;
    co_await Seconds(seconds);
    m_Stunned = false;
    if (m_CurrentWeapon)
        HumanoidAnimationController().SetWeaponStandAnimation(*m_CurrentWeapon);
    OnRecovered();
}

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

// The end.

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

/// Everybody finds it where he sees the body.
void HumanoidWalkerController::SpawnItem(std::string itemName, Vec2)
{
    Base::SpawnItem(std::move(itemName), m_ItemSpawnPosition->Position());
}
}
