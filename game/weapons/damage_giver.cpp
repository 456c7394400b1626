#include "game/weapons/damage_giver.h"

#include "engine/core/random.h"
#include "game/battle/in_game_manager.h"
#include "game/characters/burning.h"
#include "game/characters/player_perk.h"
#include "game/kinds/equipment.h"
#include "game/kinds/items.h"
#include "game/kinds/unit_interfaces.h"
#include "game/player/player_controller.h"

#include <algorithm>

namespace Korvane {
namespace {
/// Returns the perk of a player, or the default perk at level 0 if the target isn't a player.
PlayerPerk PerkOf(const Health& target)
{
    const auto* player = dynamic_cast<const PlayerController*>(target.CharacterController());
    return player ? PlayerPerk::Of(player->OwnerNumber()) : PlayerPerk();
}
}

bool DamageGiver::HasHeatShield(const Health& target)
{
    const auto perk = PerkOf(target);
    return perk.perkType == PerkType::Shield && perk.DedicatedEquipment == Equipment::Shield_HeatResistanceShield;
}

void DamageGiver::GiveBurningDamage(int attackerViewID, int sourceWeaponViewID, Health& target, float damage, bool ownedByPlayer,
                                    UnitTeam ownerTeam)
{
    const auto burning = target.Burning();
    const bool isImmune = PerkChange(PerkOf(target), PerkStat::BurningDamageTaken) <= -1;    // 100 % less damage
    if (!burning || isImmune || HasHeatShield(target))
        return;
    CharacterCondition::BurningOption option;
    option.AttackerViewID = attackerViewID;
    option.SourceWeaponViewID = sourceWeaponViewID;
    option.Damage = damage;
    option.OwnedByPlayer = ownedByPlayer;
    option.OwnerTeam = ownerTeam;
    burning->Activate(option);
}

float DamageGiver::GetExplosiveDamageDistanceFallOff(float explosionRadius, float distanceToTarget)
{
    constexpr float fullDamageRadius = 0.2f;    // share of the explosion's radius; also the share of the damage that is left at its edge
    return std::clamp(1 - distanceToTarget / explosionRadius + fullDamageRadius, 0.0f, 1.0f);
}

float DamageGiver::GetDamageAfterPenetration(const PenetratingHit& hit)
{
    const float remainingDamage = hit.Damage * (1 - hit.LossPerPassedTarget * static_cast<float>(hit.PassedTargets));
    return std::max(remainingDamage * (1 + hit.BonusOnRemainder), hit.MinDamage);
}

void DamageGiver::TryStumble(Health& target, int stoppingPower)
{
    const auto stumbler = target.GetRootHealth().Get<IStumbler>();
    const bool stumbles = stumbler && Random::Percent(stoppingPower) && !Random::Percent(stumbler->StumbleResistance());
    if (stumbles)
        stumbler->Stumble();
}

void KillReport::AddIfDead(const Health& target) { AddIfDead(target, target.m_HealthType == HealthType::Organic); }

/// Adds the target to the report if it is dead: to the kills if `countsAsKill`, otherwise to the destroyed objects.
void KillReport::AddIfDead(const Health& target, bool countsAsKill)
{
    if (!target.Dead())
        return;
    if (countsAsKill)
        m_Killed.push_back(target.ViewId());
    else
        m_Destroyed.push_back(target.ViewId());
}

void KillReport::Raise(int attackerViewID, int weaponViewID, Weapon::WeaponType type) const
{
    if (!m_Killed.empty())
        InGameManager::Instance().OnKilledEnemy().Raise(attackerViewID, weaponViewID, type, m_Killed);
    if (!m_Destroyed.empty())
        InGameManager::Instance().OnDestructedObstacle().Raise(attackerViewID, weaponViewID, type, m_Destroyed);
}
}
