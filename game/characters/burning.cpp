#include "game/characters/burning.h"

#include "engine/core/time.h"
#include "game/battle/in_game_manager.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/characters/authority.h"

namespace Korvane::CharacterCondition {
void Burning::OnCreate()
{
    Receive("PlayBurningVFX", &Burning::PlayBurningVFX, Authority::AllowedAttackers(*this));
    Receive("StopBurningVFX", &Burning::StopBurningVFX, Authority::AllowedAttackers(*this));
}

void Burning::OnDisable()
{
    StopBurningVFX();
    m_Active = false;
}

/// Sets the object on fire. If it burns already, the full burning time starts again.
void Burning::Activate(const BurningOption& option)
{
    m_Option = option;
    // Keeps the time since the last tick, so that a renewed fire doesn't delay the next one.
    const float secondsSinceLastTick = m_BurnedSeconds - m_LastTickAt;
    m_BurnedSeconds = 0;
    m_LastTickAt = -secondsSinceLastTick;    // negative, because the last tick was before the new start
    if (!m_FlameVFX) {
        PlayBurningVFX();
        Send("PlayBurningVFX", To::Others);
    }
    m_Active = true;
}

void Burning::Deactivate()
{
    StopBurningVFX();
    Send("StopBurningVFX", To::Others);
    m_Active = false;
}

/// Deals damage at regular ticks. Puts the fire out when its time is over or the object has died.
void Burning::OnFrame()
{
    if (!m_Active)
        return;
    const auto ownHealth = Get<Health>();
    if (!ownHealth || ownHealth->GetRootHealth().Dead()) {
        Deactivate();
        return;
    }
    auto& health = ownHealth->GetRootHealth();    // a part of a larger object passes its damage on to the whole
    m_BurnedSeconds = std::min(m_BurnedSeconds + Time::Delta(), m_Option.BurningTime);
    if (m_BurnedSeconds >= m_LastTickAt + m_Option.TimeForDamage)
        Tick(health);
    if (health.Dead() || m_BurnedSeconds >= m_Option.BurningTime)
        Deactivate();
}

/// Deals the damage of one tick. Kills count for the attacker only if it is a player or an ally.
void Burning::Tick(Health& health)
{
    const float dueAt = m_LastTickAt + m_Option.TimeForDamage;
    m_LastTickAt = dueAt;    // not the present time: the frame always comes a little later, and these delays would add up
    health.TakeDamage({.AttackerViewID = m_Option.AttackerViewID,
                       .SourceWeaponViewID = m_Option.SourceWeaponViewID,
                       .Damage = m_Option.Damage,
                       .DamageType = Weapon::DamageType::Burning});
    const bool isLitByPlayerSide = m_Option.OwnerTeam == UnitTeam::Ally;
    if (health.Dead() && isLitByPlayerSide)
        CreditKill(m_Option.AttackerViewID, m_Option.SourceWeaponViewID, health);
}

void Burning::CreditKill(int attackerViewID, int weaponViewID, const Health& victim)
{
    // All deaths by fire count as kills with a flame weapon, whatever lit the fire.
    InGameManager::Instance().OnKilledEnemy().Raise(attackerViewID, weaponViewID, Weapon::WeaponType::FlameWeapon, {victim.ViewId()});
}

void Burning::PlayBurningVFX()
{
    if (m_FlameVFX)
        return;
    SceneObject& anchor = m_FlameSpawnPosition ? *m_FlameSpawnPosition : Object();
    auto& flame = InGamePoolManager::Instance().Get("FlameHit", anchor.Position(), anchor.Rotation());
    flame.SetLocalScale(m_FlameScale);
    flame.SetParent(&anchor);
    m_FlameVFX = flame;
}

void Burning::StopBurningVFX()
{
    if (m_FlameVFX && InGamePoolManager::HasInstance())
        InGamePoolManager::Instance().Return(*m_FlameVFX);
    m_FlameVFX = nullptr;
}
}
