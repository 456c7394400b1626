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
    while (true) {
        co_await Seconds(FlameInterval);
        ProjectileData data = m_Flame;
        data.DamageType = DamageType::Flame;
        data.Range = FlameRange;
        data.PenetrationCount = MaxTargetsPerFlame;
        data.PenetrationDamageFallOff = 0;
        auto& flame = NetworkObjects::Create("ProjectileFlame", Object().Position(), Object().Rotation());
        flame.SetLayer(WeaponMask::GetProjectileLayerByTeam(data.OwnerTeam));
        flame.Get<Projectile>()->Launch(data, Object().Up());
    }
}
}
