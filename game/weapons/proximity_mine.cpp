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
constexpr float JumpHeight = 2.5f;    // units that it heads for
constexpr float JumpSpeed = 5;        // part of the rest of its way, a second
constexpr float JumpSeconds = 0.4f;
constexpr int Explosions = 2;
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
    const auto& enemies = InGameUnitManager::Instance().SpawnedEnemies();
    return std::any_of(enemies.begin(), enemies.end(), [this](const auto& enemy) {
        return enemy && std::count(m_DetectTypes.begin(), m_DetectTypes.end(), enemy->Health().m_HealthType) > 0 &&
               enemy->GetDistance(Object().Position()) < m_DetonateDistance;
    });
}

void ProximityMine::Detonate()
{
    if (!std::exchange(m_Detonated, true))
        OnDetonate();
}

void ProximityMine::Burst(Vec2 center)
{
    Blast blast = m_Blast;
    blast.ObstacleBonus = BunkerBusterBonus(blast.AttackerViewID);
    const auto targets = blast.Hurt(center);
    KillReport report;
    for (const auto& target : targets)
        report.AddIfDead(*target);
    report.Raise(m_Blast.AttackerViewID, 0, WeaponType::HandGrenade);
    OnExplode(targets);
}

void ProximityMine::ExplodeVFX(Vec2 position)
{
    Resound(position);
    VFXGenerator::Instance().CreateMultipleExplosion({.Position = position, .Count = Explosions, .Scale = ExplosionScale});
}

void BouncingBetty::OnCreate()
{
    ProximityMine::OnCreate();
    Receive("HearJump", &BouncingBetty::HearJump, From::Master);
}

void BouncingBetty::HearJump() { AudioManager::PlaySoundOneShot(m_JumpSound); }

void BouncingBetty::OnDetonate()
{
    Send("HearJump", To::All);
    Get<Body>()->SetSimulated(false);    // nothing but the jump moves it now
    Start(CoJump());
}

Routine BouncingBetty::CoJump()
{
    const Vec2 destination = Object().Position() + Vec2{0, JumpHeight};
    for (float time = 0; time < JumpSeconds; time += Time::Delta()) {
        co_await NextFrame();
        const Vec2 position = Object().Position();
        Object().SetPosition(position + (destination - position) * std::clamp(JumpSpeed * Time::Delta(), 0.0f, 1.0f));
    }
    Explode();
}

void BouncingBettyIncendiary::OnExplode(const std::vector<Ref<Health>>& targets)
{
    for (const auto& target : targets)
        DamageGiver::GiveBurningDamage(m_Blast.AttackerViewID, 0, *target, m_BurningDamage, true, UnitTeam::Ally);
}
}
