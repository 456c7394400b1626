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

// The names of an item's texts begin with `key`.
#define TEXTS(key) &Texts::key, &Texts::key##Description
#define LEVEL_TEXTS(key) TEXTS(key), &Texts::key##Effects

/// In the order of the shop's rows.
constexpr WarShopOffer Offers[] = {
    {CruiseMissile, Category::FireSupport, 100, TEXTS(cruiseMissile)},
    {ClusterStrike, Category::FireSupport, 250, TEXTS(clusterStrike)},
    {CloseAirSupport, Category::FireSupport, 500, TEXTS(closeAirSupport)},
    Vehicle(HMGV, 200, TEXTS(hmgv), FieldUnit::HMGV, &Texts::hmgvAlreadyDeployed),
    Vehicle(HMGVAirDrop, 300, TEXTS(hmgvAirDrop), FieldUnit::HMGV, &Texts::hmgvAlreadyDeployed),
    Vehicle(LightGunShip, 300, TEXTS(lightGunShip), FieldUnit::LightGunship, &Texts::lightGunShipAlreadyDeployed),
    Vehicle(IFV, 450, TEXTS(ifv), FieldUnit::IFV, &Texts::ifvAlreadyDeployed),
    Vehicle(IFVAirDrop, 600, TEXTS(ifvAirDrop), FieldUnit::IFV, &Texts::ifvAlreadyDeployed),
    {AllyWeapon, Category::Strategy, 75, LEVEL_TEXTS(allyWeapon), 1, Army::WeaponLevel},
    {AllyHealth, Category::Strategy, 30, LEVEL_TEXTS(allyHealth), 20, Army::HP},
    {AllyArmor, Category::Strategy, 30, LEVEL_TEXTS(allyArmor), 20, Army::AP},
    {AllyDeployment, Category::Strategy, 30, LEVEL_TEXTS(allyDeployment), 0.1f, Army::SpawnRate},
    {VehicleEndurance, Category::Strategy, 75, LEVEL_TEXTS(vehicleEndurance), 10, Army::VehicleEndurance},
    {VehicleFirePower, Category::Strategy, 75, LEVEL_TEXTS(vehicleFirePower), 10, Army::VehicleFirePower},
    {MoreHealth, Category::Player, 30, LEVEL_TEXTS(moreHealth), 10, {}, Player::HP},
    {MoreArmor, Category::Player, 30, LEVEL_TEXTS(moreArmor), 10, {}, Player::AP},
    {PenetrateProtection, Category::Player, 25, LEVEL_TEXTS(penetrateProtection), 8, {}, Player::PenetrateProtection},
    {BlastProtection, Category::Player, 25, LEVEL_TEXTS(blastProtection), 8, {}, Player::BlastProtection},
    {GlobalDamageResistance, Category::Player, 25, LEVEL_TEXTS(globalDamageResistance), 2.5f, {}, Player::GlobalDamageResistance},
    {QuickReplenish, Category::Player, 15, LEVEL_TEXTS(quickReplenish), 5, {}, Player::QuickReplenish},
    {FragGrenades, Category::Resupply, 20, TEXTS(fragGrenades)},
    {BodyArmor, Category::Resupply, 20, TEXTS(bodyArmor)},
    {PortableMedikits, Category::Resupply, 20, TEXTS(portableMedikits)},
    {GrenadeLauncher, Category::Resupply, 20, TEXTS(grenadeLauncher)},
    {RocketLauncher, Category::Resupply, 40, TEXTS(rocketLauncher)},
};
#undef TEXTS
#undef LEVEL_TEXTS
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
