#include "game/weapons/friends_shot.h"

#include "game/battle/in_game_manager.h"
#include "game/characters/base_character_controller.h"
#include "game/weapons/weapon_base.h"

#include <algorithm>

namespace Korvane::Weapon {
namespace {
// All bonuses together: how many times the weapon's own value.
constexpr float MostDamage = 50, MostRange = 3.5f;
constexpr float ShortestPause = 0.25f;    // with a second weapon that he fires in between
constexpr float ShortestReload = 0.15f;
constexpr float Leeway = 12;    // units: what both have run since, the breadth of a tank, a round's blast
}

FriendsShot::FriendsShot(const WeaponBase& weapon, int player)
    : m_Weapon(weapon), m_Player(player == RoomClient::Main().LocalPlayer().Number ? 0 : player)
{
}

double FriendsShot::LeastSeconds() const
{
    const bool isBurst = m_Weapon.m_WeaponFireType == WeaponFireType::Burst;
    const float pause = isBurst ? std::min(m_Weapon.m_FireRate, m_Weapon.m_BurstFireRate) : m_Weapon.m_FireRate;
    const bool loadsEachRound = m_Weapon.m_WeaponReloadType == WeaponReloadType::Insert;
    const float reload = m_Weapon.m_ReloadTime / static_cast<float>(loadsEachRound ? 1 : std::max(m_Weapon.m_ClipSize, 1));
    return std::max(ShortestPause * pause, m_Weapon.m_ConsumeAmmo ? ShortestReload * reload : 0);
}

bool FriendsShot::TakeTime(News news) const
{
    return m_Player == 0 || InGameManager::Instance().m_FriendsFire[m_Player].RateLimiters[news].TryAcquire(LeastSeconds());
}

bool FriendsShot::CanHit(const Health& target) const
{
    const bool isMet = (m_Weapon.ShootingMask() >> target.Object().Layer() & 1) != 0;
    return m_Player == 0 || (isMet && Reaches(target.Object().Position()));
}

bool FriendsShot::Reaches(Vec2 place) const
{
    const auto* owner = m_Weapon.OwnerController();
    return m_Player == 0 || (owner && Distance(owner->Object().Position(), place) <= MostRange * m_Weapon.m_Range + Leeway);
}

float FriendsShot::Believed(float damage) const
{
    const float most = MostDamage * m_Weapon.m_Damage * static_cast<float>(std::max(m_Weapon.m_Pellets, 1));
    return m_Player == 0 ? damage : std::clamp(damage, 0.0f, most);
}

Quota* FriendsShot::InTheAir() const { return m_Player == 0 ? nullptr : &InGameManager::Instance().m_FriendsFire[m_Player].InTheAir; }
}
