#include "game/modes/capture/war_shop_items.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::warShop);
using enum WarShopItem;
using Category = WarShopCategory;
using Army = TarvexModeUnitDataType;
using Player = TarvexModePlayerUpgradeType;

constexpr WarShopOffer Vehicle(WarShopItem item, int cost, WarShopOffer::Text title, WarShopOffer::Text description, FieldUnit vehicle,
                               WarShopOffer::Text alreadyDeployed)
{
    return {.Item = item,
            .Category = Category::Vehicle,
            .Cost = cost,
            .Title = title,
            .Description = description,
            .Vehicle = vehicle,
            .AlreadyDeployed = alreadyDeployed};
}

/// In the order in which they are shown.
constexpr WarShopOffer Offers[] = {
    {CruiseMissile, Category::FireSupport, 100, &Texts::cruiseMissile, &Texts::cruiseMissileDescription},
    {ClusterStrike, Category::FireSupport, 250, &Texts::clusterStrike, &Texts::clusterStrikeDescription},
    {CloseAirSupport, Category::FireSupport, 500, &Texts::closeAirSupport, &Texts::closeAirSupportDescription},
    Vehicle(HMGV, 200, &Texts::hmgv, &Texts::hmgvDescription, FieldUnit::HMGV, &Texts::hmgvAlreadyDeployed),
    Vehicle(HMGVAirDrop, 300, &Texts::hmgvAirDrop, &Texts::hmgvAirDropDescription, FieldUnit::HMGV, &Texts::hmgvAlreadyDeployed),
    Vehicle(LightGunShip, 300, &Texts::lightGunShip, &Texts::lightGunShipDescription, FieldUnit::LightGunship,
            &Texts::lightGunShipAlreadyDeployed),
    Vehicle(IFV, 450, &Texts::ifv, &Texts::ifvDescription, FieldUnit::IFV, &Texts::ifvAlreadyDeployed),
    Vehicle(IFVAirDrop, 600, &Texts::ifvAirDrop, &Texts::ifvAirDropDescription, FieldUnit::IFV, &Texts::ifvAlreadyDeployed),
    {AllyWeapon, Category::Strategy, 75, &Texts::allyWeapon, &Texts::allyWeaponDescription, &Texts::allyWeaponEffects, 1,
     Army::WeaponLevel},
    {AllyHealth, Category::Strategy, 30, &Texts::allyHealth, &Texts::allyHealthDescription, &Texts::allyHealthEffects, 20, Army::HP},
    {AllyArmor, Category::Strategy, 30, &Texts::allyArmor, &Texts::allyArmorDescription, &Texts::allyArmorEffects, 20, Army::AP},
    {AllyDeployment, Category::Strategy, 30, &Texts::allyDeployment, &Texts::allyDeploymentDescription, &Texts::allyDeploymentEffects, 10,
     Army::SpawnRate},
    {VehicleEndurance, Category::Strategy, 75, &Texts::vehicleEndurance, &Texts::vehicleEnduranceDescription,
     &Texts::vehicleEnduranceEffects, 10, Army::VehicleEndurance},
    {VehicleFirePower, Category::Strategy, 75, &Texts::vehicleFirePower, &Texts::vehicleFirePowerDescription,
     &Texts::vehicleFirePowerEffects, 10, Army::VehicleFirePower},
    {MoreHealth, Category::Player, 30, &Texts::moreHealth, &Texts::moreHealthDescription, &Texts::moreHealthEffects, 10, {}, Player::HP},
    {MoreArmor, Category::Player, 30, &Texts::moreArmor, &Texts::moreArmorDescription, &Texts::moreArmorEffects, 10, {}, Player::AP},
    {PenetrateProtection,
     Category::Player,
     25,
     &Texts::penetrateProtection,
     &Texts::penetrateProtectionDescription,
     &Texts::penetrateProtectionEffects,
     10,
     {},
     Player::PenetrateProtection},
    {BlastProtection,
     Category::Player,
     25,
     &Texts::blastProtection,
     &Texts::blastProtectionDescription,
     &Texts::blastProtectionEffects,
     8,
     {},
     Player::BlastProtection},
    {GlobalDamageResistance,
     Category::Player,
     25,
     &Texts::globalDamageResistance,
     &Texts::globalDamageResistanceDescription,
     &Texts::globalDamageResistanceEffects,
     2.5f,
     {},
     Player::GlobalDamageResistance},
    {QuickReplenish,
     Category::Player,
     15,
     &Texts::quickReplenish,
     &Texts::quickReplenishDescription,
     &Texts::quickReplenishEffects,
     5,
     {},
     Player::QuickReplenish},
    {FragGrenades, Category::Resupply, 20, &Texts::fragGrenades, &Texts::fragGrenadesDescription},
    {BodyArmor, Category::Resupply, 20, &Texts::bodyArmor, &Texts::bodyArmorDescription},
    {PortableMedikits, Category::Resupply, 20, &Texts::portableMedikits, &Texts::portableMedikitsDescription},
    {GrenadeLauncher, Category::Resupply, 20, &Texts::grenadeLauncher, &Texts::grenadeLauncherDescription},
    {RocketLauncher, Category::Resupply, 40, &Texts::rocketLauncher, &Texts::rocketLauncherDescription},
};
}

std::span<const WarShopOffer> WarShopOffers() { return Offers; }

const WarShopOffer& OfferOf(WarShopItem item)
{
    const auto offer = std::ranges::find(Offers, item, &WarShopOffer::Item);
    if (offer == std::end(Offers))
        throw Error("Invalid WarShopItem: " + EnumName(item));
    return *offer;
}
}
