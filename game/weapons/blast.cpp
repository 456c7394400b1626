#include "game/weapons/blast.h"

#include "engine/room/network_identity.h"
#include "game/characters/hit_detector.h"
#include "game/player/friends_kit.h"
#include "game/weapons/damage_giver.h"

namespace Korvane::Weapon {
std::vector<Ref<Health>> Blast::Hurt(Vec2 center) const
{
    std::vector<Ref<Health>> killed, survivors;
    for (const auto& target : HitDetector::GetExplosionTargets(center, Radius, HitMask, false)) {
        if (!target || target->Dead())
            continue;    // a barrel that this blast set off was faster
        const float distance = Distance(target->Object().Position(), center);
        float damage = Damage * DamageGiver::GetExplosiveDamageDistanceFallOff(Radius, distance);
        if (target->m_HealthType == HealthType::Obstacle)
            damage += damage * ObstacleBonus;
        target->TakeDamage({.AttackerViewID = AttackerViewID, .Damage = damage, .DamageType = DamageType, .DamageGiverDistance = distance});
        (target->Dead() ? killed : survivors).push_back(target);
    }
    // Who has fallen to such a barrel meanwhile is counted already.
    std::ranges::copy_if(survivors, std::back_inserter(killed), [](const auto& target) { return target->Alive(); });
    return killed;
}

float BunkerBusterBonus(int attackerViewID)
{
    const auto attacker = NetworkIdentity::Find(attackerViewID);
    return attacker ? KitOf(attacker->Owner()).Of(Skill::BunkerBuster) : 0;
}
}
