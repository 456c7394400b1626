#include "game/weapons/proximity_mine.h"

#include "engine/core/time.h"
#include "engine/physics/body.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/battle/vfx_generator.h"
#include "game/frame/audio_manager.h"
#include "game/weapons/damage_giver.h"

#include <algorithm>

namespace Korvane::Weapon {
namespace {
constexpr float JumpHeight = 2.5f;    // units; the mine explodes before it gets that high
constexpr float JumpSpeed = 5;        // units a second, for each unit of the remaining way
constexpr float JumpSeconds = 0.4f;

// The visible explosion.
constexpr int ExplosionCount = 2;
constexpr float ExplosionScale = 2;
}

void ProximityMine::OnEnable()
{
    Explosive::OnEnable();
    m_Detonated = false;
}

void ProximityMine::OnFrame()
{
    if (IsMaster() && !m_Detonated && IsEnemyNear())
        Detonate();
}

bool ProximityMine::IsEnemyNear() const
{
    return std::ranges::any_of(InGameUnitManager::Instance().SpawnedEnemies(), [this](const auto& enemy) {
        if (!enemy)
            return false;
        const bool isDetectable = std::ranges::count(m_DetectTypes, enemy->Health().m_HealthType) > 0;
        return isDetectable && enemy->GetDistance(Object().Position()) < m_DetonateDistance;
    });
}

void ProximityMine::Detonate()
{
    if (m_Detonated)
        return;
    m_Detonated = true;
    OnDetonate();
}

/// Damages all targets in the radius.
void ProximityMine::AffectTargets(Vec2 center)
{
    Blast blast = m_Blast;
    blast.ObstacleBonus = BunkerBusterBonus(blast.AttackerViewID);
    const auto damagedTargets = blast.DamageTargets(center);
    KillReport report;
    for (const auto& target : damagedTargets)
        report.AddIfDead(*target);
    constexpr int noWeapon = 0;
    report.Raise(m_Blast.AttackerViewID, noWeapon, WeaponType::HandGrenade);    // kills by mines count as kills by hand grenades
    // Incendiary mines set the targets on fire here.
    OnExplode(damagedTargets);
}

void ProximityMine::ExplodeVFX(Vec2 position)
{
    ShakeAndAlertGuards(position);
    VFXGenerator::Instance().CreateMultipleExplosion({.Position = position, .Count = ExplosionCount, .Scale = ExplosionScale});
}

void BouncingBetty::OnCreate()
{
    ProximityMine::OnCreate();
    Receive("HearJump", &BouncingBetty::PlayJumpSound, From::Master);
}

void BouncingBetty::PlayJumpSound() { AudioManager::PlaySoundOneShot(m_JumpSound); }

void BouncingBetty::OnDetonate()
{
    Send("HearJump", To::All);
    Get<Body>()->SetSimulated(false);    // only `CoJump` moves the mine from now on
    Start(CoJump());
}

/// Lets the mine jump up, and then explode in the air.
Routine BouncingBetty::CoJump()
{
    const Vec2 destination = Object().Position() + Vec2{0, JumpHeight};
    for (float time = 0; time < JumpSeconds; time += Time::Delta()) {
        co_await NextFrame();
        const Vec2 position = Object().Position();
        const float coveredShare = std::clamp(JumpSpeed * Time::Delta(), 0.0f, 1.0f);    // of the remaining way: the mine slows down
        Object().SetPosition(position + (destination - position) * coveredShare);
    }
    Explode();
}

void BouncingBettyIncendiary::OnExplode(const std::vector<Ref<Health>>& targets)
{
    constexpr int noWeapon = 0;
    constexpr bool isOwnedByPlayer = true;
    for (const auto& target : targets)
        DamageGiver::GiveBurningDamage(m_Blast.AttackerViewID, noWeapon, *target, m_BurningDamage, isOwnedByPlayer, UnitTeam::Ally);
}
}
