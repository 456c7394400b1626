#pragma once

#include "game/kinds/equipment.h"
#include "game/kinds/items.h"

#include <array>
#include <span>

// The lists of gadgets that fit on the weapons. `items.inc` names the list of each weapon. Weapons with the same gadgets share a list,
// which is named after one of them. The equipment screen groups the gadgets by their positions on the weapon, in the order of the list.

namespace Korvane::GadgetFits {
/// A list of gadgets that is built at compile time.
class GadgetList {
public:
    /// Takes any number of gadgets and of other lists.
    template <class... Parts>
    constexpr explicit GadgetList(const Parts&... parts)
    {
        (Add(parts), ...);
    }
    constexpr operator std::span<const Equipment>() const { return {m_Gadgets.data(), m_Count}; }

private:
    constexpr void Add(Equipment gadget) { m_Gadgets[m_Count++] = gadget; }
    constexpr void Add(std::span<const Equipment> list)
    {
        for (const Equipment gadget : list)
            Add(gadget);
    }

    std::array<Equipment, 32> m_Gadgets{};
    size_t m_Count = 0;
};

#define GADGET(number, name, ...) constexpr Equipment name = Equipment::WeaponGadget_##name;
#include "game/kinds/items.inc"

// Groups of gadgets, for the lists of the weapons.
constexpr GadgetList Lasers{LaserSight, LaserSightIR};
constexpr GadgetList RedDots{DotSight, ReflexSight};
constexpr GadgetList Chokes{MuzzlebrakeShotgun, TightChoke};
constexpr GadgetList FuelTanks{LowCapacityFuelTank, HighCapacityFuelTank};
constexpr GadgetList AmmoBoxesHMG{LowCapacityAmmoBoxHMG, HighCapacityAmmoBoxHMG};
constexpr GadgetList PistolAmmoNoRIP{AmmoPistolHP, AmmoPistolJHP, AmmoPistolFMJ, AmmoPistolFlame, AmmoPistolPlusP, AmmoPistolPlusPP};
constexpr GadgetList PistolAmmo{PistolAmmoNoRIP, AmmoPistolRIP};
constexpr GadgetList RifleAmmoNoPlusPP{AmmoRifleHP, AmmoRifleJHP, AmmoRifleFMJ, AmmoRifleFlame, AmmoRiflePlusP};
constexpr GadgetList RifleAmmo{RifleAmmoNoPlusPP, AmmoRiflePlusPP};
constexpr GadgetList HeavyAmmo{AmmoRifleHP, AmmoRifleJHP, AmmoRifleFMJ, AmmoRiflePlusP, AmmoRiflePlusPP};
constexpr GadgetList Shells{AmmoBuckShot, AmmoFlechette, AmmoSlug, AmmoShotgunFlame, AmmoShotgunExplosive};
constexpr GadgetList GrenadeAmmo{AmmoGrenadeHE, AmmoGrenadeAP, AmmoGrenadeHEAP, AmmoGrenadeFlame};
constexpr GadgetList RocketAmmo{AmmoRocketHE, AmmoRocketAP, AmmoRocketHEAP, AmmoRocketFlame};
constexpr GadgetList CannonAmmo{AmmoAutoCannonHE, AmmoAutoCannonAP, AmmoAutoCannonHEAP, AmmoAutoCannonAPFSDS};
constexpr GadgetList TankAmmo{AmmoTankHE, AmmoTankAP, AmmoTankHEAP, AmmoTankAPFSDS};
constexpr GadgetList Bolts{AmmoBoltFlame,          AmmoBoltExplosive,       AmmoBolt100GrainStriker,
                           AmmoBolt100GrainCutter, AmmoBolt125GrainStriker, AmmoBolt125GrainCutter};
constexpr GadgetList M203s{UnderBarrelM203,        UnderBarrelM203HE,    UnderBarrelM203AP, UnderBarrelM203Flame,
                           UnderBarrelM203Healing, UnderBarrelMasterKey, UnderBarrelSix12};
constexpr GadgetList GP25s{UnderBarrelGP25,        UnderBarrelGP25HE,    UnderBarrelGP25AP, UnderBarrelGP25Flame,
                           UnderBarrelGP25Healing, UnderBarrelMasterKey, UnderBarrelSix12};

constexpr GadgetList Nothing;

// Handguns
constexpr GadgetList Glock17{HologramSightPistol, LaserSight, Silencer, MuzzlebrakePistol, PistolAmmo};
constexpr GadgetList VP9{HologramSightPistol, LaserSight, PistolAmmo};
constexpr GadgetList MP412{HologramSightPistol, LaserSight, MuzzlebrakePistol, PistolAmmo};
constexpr GadgetList VZ61{LaserSight, Silencer, Muzzlebrake, Magpull, PistolAmmo};

// Submachine guns
constexpr GadgetList MP5{HologramSight, Lasers,  Silencer,    VerticalGrip, AngledGrip, TelescopicScope,
                         HybridSight,   Magpull, Muzzlebrake, RedDots,      PistolAmmo};
constexpr GadgetList MPX{HologramSight, Lasers,  Silencer,    VerticalGrip, TelescopicScope,
                         HybridSight,   Magpull, Muzzlebrake, RedDots,      PistolAmmo};
constexpr GadgetList Mac10{Silencer, Lasers, Magpull, Muzzlebrake, PistolAmmo};
constexpr GadgetList P90{HologramSight, Lasers, Silencer, TelescopicScope, HybridSight, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList Vityaz{HologramSight, Lasers, Silencer, VerticalGrip, TelescopicScope, Magpull, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList PM12{HologramSight, LaserSight, Silencer, TelescopicScope, HybridSight, Magpull, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList M1Thompson{HologramSight, Lasers, Silencer, VerticalGrip, Magpull, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList MP40{HologramSight, Lasers, Silencer, Magpull, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList PPSh41{HologramSight, Lasers, RedDots, PistolAmmo};
constexpr GadgetList MP18{HologramSight, Lasers, VerticalGrip, TelescopicScope, HybridSight, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList PM9{RedDots, Silencer, Magpull, Muzzlebrake, PistolAmmo};
constexpr GadgetList PP19{HologramSight, Lasers, Silencer, TelescopicScope, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList FMG{Lasers, Silencer, VerticalGrip, Magpull, Muzzlebrake, PistolAmmo};
constexpr GadgetList MP5SD{HologramSight, Lasers, VerticalGrip, AngledGrip, TelescopicScope, HybridSight, Magpull, RedDots, PistolAmmo};
constexpr GadgetList AUGPara{HologramSight, Lasers, Silencer, TelescopicScope, HybridSight, Magpull, Muzzlebrake, RedDots, PistolAmmoNoRIP};
constexpr GadgetList K7{HologramSight, Lasers, AngledGrip, TelescopicScope, HybridSight, Magpull, RedDots, PistolAmmoNoRIP};
constexpr GadgetList SRUM11{HologramSight, Lasers,  Silencer,    VerticalGrip, TelescopicScope,
                            HybridSight,   Magpull, Muzzlebrake, RedDots,      PistolAmmoNoRIP};
constexpr GadgetList MicroUzi{RedDots, Silencer, Magpull, Muzzlebrake, Lasers, PistolAmmo};
constexpr GadgetList MP5M203{HologramSight, Lasers, TelescopicScope, HybridSight, Magpull, RedDots, Silencer, Muzzlebrake, PistolAmmoNoRIP};
constexpr GadgetList AR57{HologramSight,   Lasers,      Silencer,    VerticalGrip, AngledGrip,
                          TelescopicScope, HybridSight, Muzzlebrake, RedDots,      PistolAmmoNoRIP};
constexpr GadgetList MP9SD{HologramSight, Lasers, TelescopicScope, HybridSight, Magpull, RedDots, PistolAmmoNoRIP};
constexpr GadgetList M1921Thompson{HologramSight, Lasers, Silencer, Muzzlebrake, RedDots, PistolAmmo};
constexpr GadgetList ScifiIonRepeater{HologramSight, Lasers, VerticalGrip, AngledGrip, TelescopicScope, HybridSight, Magpull, RedDots};

// Shotguns
constexpr GadgetList BenelliM4{HologramSight, Lasers, ShellCarrier, Chokes, RedDots, Shells};
constexpr GadgetList AA12{HologramSight, Lasers, HybridSight, ShellCarrier, Chokes, RedDots, Shells};
constexpr GadgetList DBLShotgun{LaserSight, ShellCarrier, Shells};
constexpr GadgetList Judge{HologramSightPistol, LaserSight, Chokes, RedDots, Shells};
constexpr GadgetList KSG{HologramSight, Lasers, ShellCarrier, Chokes, VerticalGrip, HybridSight, RedDots, Shells};
constexpr GadgetList USAS12{Lasers, ShellCarrier, Chokes, Shells};
constexpr GadgetList ArmselStriker{HologramSight, Lasers, Chokes, RedDots, Shells};
constexpr GadgetList Saiga12{HologramSight, Lasers, ShellCarrier, Chokes, Shells};
constexpr GadgetList Spas15{Chokes, Lasers, ShellCarrier, Shells};
constexpr GadgetList NS2000{HologramSight, Lasers, ShellCarrier, Chokes, HybridSight, RedDots, Shells};
constexpr GadgetList Six12{HologramSight, Lasers, RedDots, Shells};
constexpr GadgetList Lupara{LaserSight, Shells};
constexpr GadgetList TS12{HologramSight, Lasers, HybridSight, Chokes, RedDots, Shells};

// Assault rifles
constexpr GadgetList MK18{HologramSight, Lasers,  Silencer,    VerticalGrip, AngledGrip, TelescopicScope,
                          HybridSight,   Magpull, Muzzlebrake, RedDots,      RifleAmmo,  M203s};
constexpr GadgetList AK47{HologramSight, Lasers, Silencer, VerticalGrip, TelescopicScope, Magpull, Muzzlebrake, RifleAmmo, GP25s};
constexpr GadgetList AN94{HologramSight, Lasers, VerticalGrip, AngledGrip, TelescopicScope, Magpull, RifleAmmo, GP25s};
constexpr GadgetList AUG{HologramSight, Lasers, Silencer, TelescopicScope, HybridSight, Magpull, Muzzlebrake, RedDots, RifleAmmo, M203s};
constexpr GadgetList M16A1{Lasers, Silencer, VerticalGrip, AngledGrip, Magpull, Muzzlebrake, RifleAmmo, M203s};
constexpr GadgetList M14{HologramSight, Lasers, Silencer, VerticalGrip, Magpull, Muzzlebrake, RedDots, RifleAmmo, M203s};
constexpr GadgetList TAR21{HologramSight, Lasers,  Silencer,  VerticalGrip, TelescopicScope, HybridSight, Magpull,
                           Muzzlebrake,   RedDots, RifleAmmo, M203s};
constexpr GadgetList ASVAL{HologramSight, Lasers, TelescopicScope, Magpull, VerticalGrip, RedDots, RifleAmmo, GP25s};
constexpr GadgetList QBZ95{HologramSight, Lasers,  Silencer,  VerticalGrip, TelescopicScope, HybridSight, Magpull,
                           Muzzlebrake,   RedDots, RifleAmmo, GP25s};
constexpr GadgetList G11K2{Lasers, AngledGrip, RifleAmmo, M203s};
constexpr GadgetList XM8{Lasers, Silencer, VerticalGrip, Magpull, Muzzlebrake, AngledGrip, RifleAmmo, M203s};
constexpr GadgetList F2000{Lasers, Silencer, Magpull, Muzzlebrake, HologramSight, RedDots, TelescopicScope, RifleAmmo, M203s};
constexpr GadgetList AK12{HologramSight, Lasers,  Silencer,    VerticalGrip, AngledGrip, TelescopicScope,
                          HybridSight,   Magpull, Muzzlebrake, RedDots,      RifleAmmo,  GP25s};
constexpr GadgetList HoneyBadger{HologramSight, Lasers,  VerticalGrip, AngledGrip, TelescopicScope,
                                 HybridSight,   Magpull, RedDots,      RifleAmmo,  M203s};
constexpr GadgetList FNFAL{HologramSight, Lasers, VerticalGrip, AngledGrip, TelescopicScope, Magpull, RifleAmmo, M203s};
constexpr GadgetList Type89{HologramSight, Lasers,  VerticalGrip, AngledGrip,  TelescopicScope, HybridSight,
                            Magpull,       RedDots, Silencer,     Muzzlebrake, RifleAmmo,       M203s};
constexpr GadgetList FG42{HologramSight, Lasers,      Silencer, VerticalGrip, AngledGrip, TelescopicScope,
                          HybridSight,   Muzzlebrake, RedDots,  RifleAmmo,    M203s};
constexpr GadgetList Galil{HologramSight, Lasers, Silencer, VerticalGrip, TelescopicScope, Magpull, Muzzlebrake, RifleAmmo, M203s};
constexpr GadgetList Huot{HologramSight, Lasers, VerticalGrip, AngledGrip, TelescopicScope, HybridSight, RedDots, RifleAmmo, M203s};
constexpr GadgetList K11{Lasers, Silencer, VerticalGrip, AngledGrip, Magpull, Muzzlebrake, RifleAmmo};
constexpr GadgetList ColtMonitor{HologramSight, Lasers, Silencer, Magpull, Muzzlebrake, RedDots, RifleAmmo, M203s};

// Marksman rifles
constexpr GadgetList M1Garand{TelescopicScope, Lasers, Silencer, Muzzlebrake, RedDots, AngledGrip, BipodDMR, RifleAmmo};
constexpr GadgetList M21{Lasers, Silencer, Muzzlebrake, Magpull, AngledGrip, BipodDMR, RifleAmmo};
constexpr GadgetList Mini14{Lasers,  Silencer, Muzzlebrake, TelescopicScope, HologramSight,
                            Magpull, RedDots,  AngledGrip,  BipodDMR,        RifleAmmo};
constexpr GadgetList SelbstladerM1916{Lasers, Silencer, Muzzlebrake, Magpull, RedDots, BipodDMR, RifleAmmo};
constexpr GadgetList SVD{HologramSight, Lasers, Silencer, Muzzlebrake, Magpull, TelescopicScope, AngledGrip, BipodDMR, RifleAmmo};
constexpr GadgetList WinchesterM1873{Lasers, Silencer, Muzzlebrake, RedDots, TelescopicScope, BipodDMR, RifleAmmo};
constexpr GadgetList SCARSSR{Lasers,  Silencer,    Magpull,      Muzzlebrake, TelescopicScope, HologramSight,
                             RedDots, HybridSight, VerticalGrip, AngledGrip,  BipodDMR,        RifleAmmo};
constexpr GadgetList SKS{HologramSight, Lasers, Silencer, Muzzlebrake, TelescopicScope, AngledGrip, BipodDMR, RifleAmmo};

// Light machine guns
constexpr GadgetList MG3{HologramSight, Lasers, Muzzlebrake, RedDots, BipodLMG, RifleAmmoNoPlusPP};
constexpr GadgetList M249{HologramSight, Lasers, TelescopicScope, HybridSight, Muzzlebrake, Silencer, RedDots, BipodLMG, RifleAmmo};
constexpr GadgetList RPK{HologramSight, Lasers, TelescopicScope, Muzzlebrake, Silencer, RedDots, BipodLMG, RifleAmmo};
constexpr GadgetList RPD{HologramSight, Lasers, TelescopicScope, Muzzlebrake, Silencer, BipodLMG, RifleAmmo};
constexpr GadgetList Ultimax{Lasers,          Muzzlebrake,  HologramSight, HybridSight, Magpull, Silencer,
                             TelescopicScope, VerticalGrip, AngledGrip,    BipodLMG,    RedDots, RifleAmmo};
constexpr GadgetList Negev{HologramSight, Lasers, Muzzlebrake, HybridSight, Silencer, RedDots, BipodLMG, RifleAmmo};
constexpr GadgetList Stoner63{HologramSight, Lasers,       TelescopicScope, Muzzlebrake, Silencer,
                              RedDots,       VerticalGrip, AngledGrip,      BipodLMG,    RifleAmmo};
constexpr GadgetList RPK16{Lasers,       Muzzlebrake, HologramSight, HybridSight, Silencer, TelescopicScope,
                           VerticalGrip, AngledGrip,  BipodLMG,      RedDots,     RifleAmmo};
constexpr GadgetList LewisGun{HologramSight, Lasers, TelescopicScope, HybridSight, RedDots, BipodLMG, RifleAmmo};
constexpr GadgetList KACChainsaw{Lasers, Muzzlebrake, Silencer, RifleAmmo};

// Sniper rifles
constexpr GadgetList ElephantGun{TelescopicScope, LaserSight, BipodSniperRifle, RifleAmmo};
constexpr GadgetList SharpsRifle{TelescopicScope, LaserSight, Silencer, Muzzlebrake, BipodSniperRifle, RifleAmmo};
constexpr GadgetList M24{TelescopicScope, HologramSight, DotSight, LaserSight, Silencer, Muzzlebrake, BipodSniperRifle, RifleAmmo};
constexpr GadgetList Crossbow{TelescopicScope, HologramSight, DotSight, HybridSight, LaserSight, AngledGrip, BipodSniperRifle, Bolts};
constexpr GadgetList M95{TelescopicScope, HologramSight, DotSight, LaserSight, BipodSniperRifle, RifleAmmo};
constexpr GadgetList BoysATR{LaserSight, BipodSniperRifle, HeavyAmmo};
constexpr GadgetList AS50{TelescopicScope, HologramSight, DotSight, LaserSight, BipodSniperRifle, HeavyAmmo};
constexpr GadgetList NTW20{TelescopicScope, HologramSight, LaserSight, BipodSniperRifle, HeavyAmmo};
constexpr GadgetList ScifiGaussRifle{LaserSight, BipodSniperRifle, RifleAmmo};

// Launchers
constexpr GadgetList M79{HologramSight, HybridSight, RedDots, GrenadeAmmo};
constexpr GadgetList M320{HologramSight, HybridSight, RedDots, IronSightM320, GrenadeAmmo};
constexpr GadgetList XM25{HologramSight, HybridSight, RedDots, OpticalSightXM25, GrenadeAmmo};
constexpr GadgetList M72{RocketAmmo};

// Heavy weapons
constexpr GadgetList Minigun{HeavyAmmo, Lasers, AmmoBoxesHMG, MotorSlow};
constexpr GadgetList M1919{HeavyAmmo, AmmoRifleAP, AmmoRifleExplosive, Lasers, AmmoBoxesHMG};
constexpr GadgetList VillarPerosa{AmmoPistolHP, AmmoPistolJHP, AmmoPistolFMJ, AmmoPistolPlusP, AmmoPistolPlusPP, Lasers, AmmoBoxesHMG};
constexpr GadgetList HKGMG{AmmoGrenadeHE, AmmoGrenadeAP, AmmoGrenadeHEAP, Lasers};
constexpr GadgetList M242{CannonAmmo, Lasers};
constexpr GadgetList Rh120{TankAmmo, Lasers};

// Flame and healing weapons
constexpr GadgetList XM3Flamethrower{HologramSight, HybridSight, RedDots, FuelTanks, FuelNapalm};
constexpr GadgetList XM17FlameSideArm{HologramSightPistol, FuelTanks, FuelNapalm};
constexpr GadgetList M17HDP{LaserSight, HologramSightPistol, AmmoMFAHealingDarts};
constexpr GadgetList SMG5HDP{LaserSight, HologramSight, AmmoMFAHealingDarts};
}
