#pragma once

#include <cstdint>

namespace Korvane::Weapon {
// clang-format off
/// What can be mounted on a weapon. Sent as one byte, so all machines in a room must use the same numbers.
/// `AmmoBolt100GrainStriker` and `AmmoBolt100GrainCutter` share the number 51, so each of these bolts has the effects of both.
enum class WeaponAttachmentType : uint8_t {
    HologramSight, VerticalGrip, LaserSight, Silencer, TelescopicScope, HybridSight, Magpull, ShellCarrier,
    Muzzlebrake, DotSight, AmmoBuckShot, AmmoFlechette, AmmoHP, AmmoJHP, AmmoFMJ, AngledGrip, AmmoHE, AmmoAP,
    AmmoHEAP, UnderBarrelM203, UnderBarrelM203HE, UnderBarrelM203AP, TightChoke, AmmoSlug, AmmoFlame,
    UnderBarrelM203Flame, UnderBarrelMasterKey, AmmoExplosive, UnderBarrelSix12, LaserSightIR, LowCapacityFuelTank,
    HighCapacityFuelTank, ReflexSight, BipodLMG, BipodSniperRifle, BipodDMR, AmmoMFAHealingDarts,
    UnderBarrelM203Healing, AmmoPlusP, AmmoPlusPP, AmmoRifleAP, AmmoRifleExplosive, LowCapacityAmmoBoxHMG,
    HighCapacityAmmoBoxHMG, LowCapacityAmmoBox, HighCapacityAmmoBox, MotorSlow, FuelNapalm, OpticalSightXM25,
    IronSightM320, AmmoAPFSDS, AmmoBolt100GrainStriker, AmmoBolt125GrainStriker, AmmoBolt100GrainCutter = 51,
    AmmoBolt125GrainCutter = 53, AmmoPistolRIP, UnderBarrelGP25, UnderBarrelGP25HE, UnderBarrelGP25AP,
    UnderBarrelGP25Flame, UnderBarrelGP25Healing,
};
// clang-format on
}
