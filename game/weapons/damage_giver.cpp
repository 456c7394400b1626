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
/// Of the player whose figure this is; all others have a beginner's.
PlayerPerk PerkOf(const Health& target)
{
    const auto* character = target.CharacterController();
    return character && dynamic_cast<const PlayerController*>(character) ? PlayerPerk::Of(character->OwnerNumber()) : PlayerPerk();
}
}

bool DamageGiver::StopsFlames(const Health& target)
{
    const auto perk = PerkOf(target);
    return perk.perkType == PerkType::Shield && perk.DedicatedEquipment == Equipment::Shield_HeatResistanceShield;
}

void DamageGiver::GiveBurningDamage(int attackerViewID, int sourceWeaponViewID, Health& target, float damage, bool ownedByPlayer,
                                    UnitTeam ownerTeam)
{
    const auto burning = target.Burning();
    if (!burning || PerkChange(PerkOf(target), PerkStat::BurningHurts) <= -1 || StopsFlames(target))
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
    return std::clamp(1 - distanceToTarget / explosionRadius + 0.2f, 0.0f, 1.0f);
}

float DamageGiver::GetDamageBehind(int others, float damage, float whole, float fallOff, float bonus)
{
    constexpr float LeastShare = 0.2f;
    return std::max(damage * (1 - fallOff * static_cast<float>(others)) * (1 + bonus), LeastShare * whole);
}

void DamageGiver::TryStumble(Health& target, int stoppingPower)
{
    const auto stumbler = target.GetRootHealth().Get<IStumbler>();
    if (stumbler && Random::Percent(stoppingPower) && !Random::Percent(stumbler->StumbleResistance()))
        stumbler->Stumble();
}

void KillReport::AddIfDead(const Health& target) { AddIfDead(target, target.m_HealthType == HealthType::Organic); }

void KillReport::AddIfDead(const Health& target, bool isKill)
{
    if (target.Dead())
        (isKill ? m_Killed : m_Destroyed).push_back(target.ViewId());
}

void KillReport::Raise(int attackerViewID, int weaponViewID, Weapon::WeaponType type) const
{
    if (!m_Killed.empty())
        InGameManager::Instance().OnKilledEnemy().Raise(attackerViewID, weaponViewID, type, m_Killed);
    if (!m_Destroyed.empty())
        InGameManager::Instance().OnDestructedObstacle().Raise(attackerViewID, weaponViewID, type, m_Destroyed);
}
}
