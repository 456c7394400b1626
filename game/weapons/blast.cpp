#include "game/weapons/blast.h"

#include "game/characters/hit_detector.h"
#include "game/player/bonuses.h"
#include "game/weapons/damage_giver.h"

namespace Korvane::Weapon {
std::vector<Ref<Health>> Blast::Hurt(Vec2 center) const
{
    const auto targets = HitDetector::GetExplosionTargets(center, Radius, HitMask, false);
    for (const auto& target : targets) {
        const float distance = Distance(target->Object().Position().xy(), center);
        float damage = Damage * DamageGiver::GetExplosiveDamageDistanceFallOff(Radius, distance);
        if (target->m_HealthType == HealthType::Obstacle)
            damage += damage * ObstacleBonus;
        target->TakeDamage(AttackerViewID, 0, damage, DamageType, distance, SpecialDamageType::Generic);
    }
    return targets;
}

float BunkerBusterBonus() { return Bonuses::Of(Skill::BunkerBuster); }
}
