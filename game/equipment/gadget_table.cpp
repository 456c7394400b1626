#include "game/equipment/gadget_table.h"

#include <cmath>

namespace Korvane {
namespace {
using Kind = Weapon::WeaponAttachmentType;
using enum WeaponStat;

// clang-format off
constexpr GadgetEntry Gadgets[] = {
    {"hologramSight", Kind::HologramSight, {{Spread, -0.1f}}},
    {"telescopicScope", Kind::TelescopicScope, {{Range, 0.2f}}},
    {"hybridSight", Kind::HybridSight, {{Spread, -0.1f}, {Range, 0.1f}}},
    {"dotSight", Kind::DotSight, {{Spread, -0.05f}, {Damage, 0.05f}}},
    {"ReflexSight", Kind::ReflexSight, {{Damage, 0.25f}, {Range, -0.5f}}},
    {"OpticalSightXM25", Kind::OpticalSightXM25, {{Spread, -0.15f}, {Range, 0.15f}}},
    {"IronSightM320", Kind::IronSightM320, {{Spread, -0.15f}, {Range, 0.15f}}},
    {"verticalGrip", Kind::VerticalGrip, {{Spread, -0.1f}}},
    {"angledGrip", Kind::AngledGrip, {{Spread, -0.05f}, {Damage, 0.05f}}},
    {"BipodLMG", Kind::BipodLMG, {{Spread, -0.15f}, {Damage, 0.1f}, {ReloadTime, 0.15f}}},
    {"BipodSniperRifle", Kind::BipodSniperRifle, {{Spread, -0.1f}, {Damage, 0.1f}, {ReloadTime, 0.15f}}},
    {"BipodDMR", Kind::BipodDMR, {{Spread, -0.1f}, {Damage, 0.1f}, {ReloadTime, 0.15f}}},
    {"silencer", Kind::Silencer, {{Damage, 0.15f}}},
    {"muzzlebrake", Kind::Muzzlebrake, {{Damage, 0.1f}, {Spread, -0.1f}}},
    {"tightChoke", Kind::TightChoke, {{Spread, -0.2f}}},
    {"laserSight", Kind::LaserSight, {{Spread, -0.1f}}},
    {"LaserSightIR", Kind::LaserSightIR, {{Spread, -0.05f}, {Damage, 0.05f}}},
    {"magpull", Kind::Magpull, {{ReloadTime, -0.1f}}},
    {"LowCapacityFuelTank", Kind::LowCapacityFuelTank, {{ReloadTime, -0.25f}, {ClipSize, -0.3f}}},
    {"HighCapacityFuelTank", Kind::HighCapacityFuelTank, {{ClipSize, 0.3f}, {ReloadTime, 0.25f}}},
    {"LowCapacityAmmoBoxHMG", Kind::LowCapacityAmmoBoxHMG, {{ReloadTime, -0.4f}, {ClipSize, -0.6f}}},
    {"LowCapacityAmmoBox", Kind::LowCapacityAmmoBox, {{ReloadTime, -0.6f}, {ClipSize, -0.5f}}},
    {"HighCapacityAmmoBoxHMG", Kind::HighCapacityAmmoBoxHMG, {{ClipSize, 0.5f}, {ReloadTime, 0.6f}}},
    {"HighCapacityAmmoBox", Kind::HighCapacityAmmoBox, {{ClipSize, 0.75f}, {ReloadTime, 1}}},
    {"shellCarrier", Kind::ShellCarrier, {{MaxAmmo, 0.25f}}},
    {"buckShot", Kind::AmmoBuckShot, {{Damage, 0.3f}, {StoppingPower, 5}, {Range, -0.2f}, {PickupAmmo, -0.3f}}},
    {"flechette", Kind::AmmoFlechette, {{Range, 0.3f}, {Penetration, 1}, {Damage, -0.2f}, {StoppingPower, -10}}},
    {"slug", Kind::AmmoSlug, {{Spread, -0.2f}, {StoppingPower, 20}, {SlugDamage, -0.3f}}},
    {"ammoFlame", Kind::AmmoFlame, {{Range, -0.25f}}},
    {"ammoExplosiveShotgun", Kind::AmmoExplosive, {{Penetration, 3}, {StoppingPower, 10}, {Damage, -0.15f}}},
    {"ammoHP", Kind::AmmoHP, {{Damage, 0.25f}, {StoppingPower, 20}, {Penetration, -1}, {PenetrationDamage, -0.3f}}},
    {"ammoJHP", Kind::AmmoJHP, {{Damage, 0.2f}, {StoppingPower, 10}, {Penetration, -1}, {PenetrationDamage, -0.2f}}},
    {"ammoFMJ", Kind::AmmoFMJ, {{PenetrationDamage, 0.2f}, {Penetration, 1}, {Damage, -0.3f}, {StoppingPower, -30}}},
    {"AmmoPlusP", Kind::AmmoPlusP, {{Damage, 0.1f}, {PenetrationDamage, 0.05f}, {RawSpread, 0.5f}, {ReloadTime, 0.2f}, {BonusAmmo, -0.2f}}},
    {"AmmoPlusPP", Kind::AmmoPlusPP,
     {{Damage, 0.15f}, {PenetrationDamage, 0.1f}, {RawSpread, 0.7f}, {ReloadTime, 0.35f}, {BonusAmmo, -0.3f}}},
    {"AmmoPistolRIP", Kind::AmmoPistolRIP, {{Damage, 0.35f}, {StoppingPower, 20}, {Penetration, -2}, {PenetrationDamage, -0.3f}}},
    {"AmmoAPRifle", Kind::AmmoRifleAP, {{Penetration, 2}, {PenetrationDamage, 0.25f}, {Damage, -0.35f}}},
    {"ammoAP", Kind::AmmoAP, {{Penetration, 5}, {PenetrationDamage, 0.25f}, {Damage, -0.2f}}},
    {"AmmoExplosiveRifle", Kind::AmmoRifleExplosive, {{PenetrationTimes, 5}, {StoppingPowerTimes, 10}, {Damage, -0.2f}}},
    {"ammoHE", Kind::AmmoHE, {{ExplosionRadius, 0.6f}, {Damage, -0.25f}}},
    {"ammoHEAP", Kind::AmmoHEAP, {{ExplosionRadius, 0.5f}, {Penetration, 5}, {PenetrationDamage, 0.2f}, {Damage, -0.2f}}},
    {"AmmoAPFSDS", Kind::AmmoAPFSDS, {{Damage, 0.4f}, {Penetration, 20}, {PenetrationDamage, 0.5f}, {ExplosionRadius, -0.5f}}},
    {"AmmoBolt100GrainStrikerBolt", Kind::AmmoBolt100GrainStriker,
     {{Damage, 0.1f}, {PenetrationDamage, 0.1f}, {StoppingPower, 10}, {ReloadTime, 0.15f}}},
    {"AmmoBolt125GrainStrikerBolt", Kind::AmmoBolt125GrainStriker,
     {{Damage, 0.15f}, {PenetrationDamage, 0.15f}, {StoppingPower, 15}, {ReloadTime, 0.3f}}},
    {"AmmoBolt100GrainCutterBolt", Kind::AmmoBolt100GrainCutter, {{Damage, 0.2f}, {Penetration, 1}, {ReloadTime, 0.2f}}},
    {"AmmoBolt125GrainCutterBolt", Kind::AmmoBolt125GrainCutter, {{Damage, 0.35f}, {Penetration, 2}, {ReloadTime, 0.4f}}},
    {"AmmoMFAHealingDarts", Kind::AmmoMFAHealingDarts, {{Penetration, 1}, {Damage, -0.5f}}},
    {"FuelNapalm", Kind::FuelNapalm, {{Damage, 0.3f}, {Range, -0.25f}, {ReloadTime, 0.2f}}},
    {"MotorSlow", Kind::MotorSlow, {{FireRate, 0.3f}, {ReloadTime, -0.2f}, {TotalSpread, -0.3f}}},
};
// clang-format on
}

float GadgetEffect::DisplayValue() const
{
    const bool isShare = Stat < Penetration;    // the first stat to which gadgets add a number
    return std::abs(Change) * (isShare ? 100 : 1);
}

std::span<const GadgetEntry> GadgetTable() { return Gadgets; }
}
