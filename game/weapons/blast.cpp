#include "game/weapons/blast.h"

#include "engine/room/network_identity.h"
#include "game/characters/hit_detector.h"
#include "game/player/room_kits.h"
#include "game/weapons/damage_giver.h"

namespace Korvane::Weapon {
/// Damages everything in the radius. Returns the targets that this explosion has hit: first the killed ones, then the survivors.
std::vector<Ref<Health>> Blast::DamageTargets(Vec2 center) const
{
    std::vector<Ref<Health>> killed, survivors;
    for (const auto& target : HitDetector::GetExplosionTargets(center, Radius, HitMask, HitDetector::Order::Any)) {
        if (!target || target->Dead())
            continue;    // killed a moment ago, by a barrel that this explosion has set off
        const float distance = Distance(target->Object().Position(), center);
        float damage = Damage * DamageGiver::GetExplosiveDamageDistanceFallOff(Radius, distance);
        if (target->m_HealthType == HealthType::Obstacle)
            damage += damage * ObstacleBonus;
        target->TakeDamage({.AttackerViewID = AttackerViewID, .Damage = damage, .DamageType = DamageType, .DamageGiverDistance = distance});
        if (target->Dead())    // not yet true for another player's character, which dies on its own machine
            killed.push_back(target);
        else
            survivors.push_back(target);
    }
    auto targets = std::move(killed);
    for (const auto& survivor : survivors) {
        const bool wasKilledByBarrel = survivor->Dead();    // then the barrel gets the credit
        if (!wasKilledByBarrel)
            targets.push_back(survivor);
    }
    return targets;
}

float BunkerBusterBonus(int attackerViewID)
{
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    return attacker ? KitOf(attacker->Owner()).Bonus(Skill::BunkerBuster) : 0;
}
}
