#include "game/scenery/grounded_fire.h"

#include "engine/room/network_objects.h"
#include "game/weapons/weapon_mask.h"

namespace Korvane {
using namespace Weapon;

namespace {
constexpr float FlameInterval = 1;    // seconds between two flames
constexpr float FlameRange = 1;       // units upwards
constexpr int MaxTargetsPerFlame = 20;
}

void GroundedFire::OnEnable()
{
    if (NetworkComponent::IsMaster())
        Start(CoBurn());
}

/// On the master: creates a flame in each interval, a short-lived projectile that flies upwards and damages what it passes.
Routine GroundedFire::CoBurn()
{
    m_Flame.DamageType = DamageType::Flame;
    m_Flame.Range = FlameRange;
    m_Flame.PenetrationCount = MaxTargetsPerFlame;
    m_Flame.PenetrationDamageFallOff = 0;
    while (true) {
        co_await Seconds(FlameInterval);
        auto& flame = NetworkObjects::Create("ProjectileFlame", Object().Position(), Object().Rotation());
        flame.SetLayer(WeaponMask::GetProjectileLayerByTeam(m_Flame.OwnerTeam));
        flame.Get<Projectile>()->Launch(m_Flame, Object().Up());
    }
}
}
