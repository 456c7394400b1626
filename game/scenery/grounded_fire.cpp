#include "game/scenery/grounded_fire.h"

#include "engine/room/network_objects.h"
#include "game/weapons/projectile.h"
#include "game/weapons/weapon_mask.h"

using namespace Korvane::Weapon;

namespace {
constexpr float FlameSeconds = 1;    // between two flames
constexpr float FlameRange = 1;      // units upwards
constexpr int MostInAFlame = 20;
}

void GroundedFire::OnEnable()
{
    if (NetworkComponent::IsMaster())
        Start(CoBurn());
}

Routine GroundedFire::CoBurn()
{
    while (true) {
        co_await Seconds(FlameSeconds);
        GenerateFlameProjectile();
    }
}

void GroundedFire::GenerateFlameProjectile() const
{
    ProjectileData data;
    data.AttackerViewID = m_AttackerViewID;
    data.OwnerTeam = m_OwnerTeam;
    data.OwnedByPlayer = m_OwnedByPlayer;
    data.Damage = m_Damage;
    data.DamageType = DamageType::Flame;
    data.Range = FlameRange;
    data.PenetrationCount = MostInAFlame;
    data.PenetrationDamageFallOff = 0;
    data.HitMask = m_HitMask;
    data.BurningDamage = m_BurningDamage;
    data.FlameRadius = m_Radius;
    auto& flame = NetworkObjects::Create("ProjectileFlame", Object().Position(), Object().Rotation());
    flame.SetLayer(WeaponMask::GetProjectileLayerByTeam(m_OwnerTeam));
    flame.Get<Projectile>()->Launch(data, Object().Up());
}
