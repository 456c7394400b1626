#pragma once

#include "game/frame/language_scheme.h"
#include "game/modes/capture/tarvex_mode_unit_spawn_data.h"
#include "game/modes/framework/field_units.h"

#include <optional>
#include <span>

namespace Korvane {
enum class WarShopCategory : int32_t { None = 0, FireSupport, Vehicle, Strategy, Player, Resupply };

enum class WarShopItem : int32_t {
    None = 0,
    CruiseMissile = 1,
    ClusterStrike,
    CloseAirSupport,
    HMGV = 10,
    HMGVAirDrop,
    LightGunShip,
    IFV,
    IFVAirDrop,
    AllyWeapon = 20,
    AllyHealth,
    AllyArmor,
    AllyDeployment,
    VehicleEndurance,
    VehicleFirePower,
    MoreHealth = 30,
    MoreArmor,
    PenetrateProtection,
    BlastProtection,
    GlobalDamageResistance,
    QuickReplenish,
    FragGrenades = 40,
    BodyArmor,
    PortableMedikits,
    GrenadeLauncher,
    RocketLauncher
};

/// Upgrades that all players get until the end of the match.
enum class TarvexModePlayerUpgradeType : int32_t {
    HP = 0,
    AP,
    PenetrateProtection,
    BlastProtection,
    GlobalDamageResistance,
    QuickReplenish
};

/// An item of the war shop, with everything that its row in the shop shows.
struct WarShopOffer {
    using Text = std::string decltype(I18N::LanguageScheme::warShop)::*;

    WarShopItem Item;
    WarShopCategory Category;
    int Cost;    // strategy points
    Text Title, Description;

    // Only for items with levels, which can be bought several times.
    Text Effects = nullptr;
    float ValuePerLevel = 0;                                       // what each level adds, in the unit of the text `Effects`
    std::optional<TarvexModeUnitDataType> ArmyUpgrade{};           // what the item improves in the players' army
    std::optional<TarvexModePlayerUpgradeType> PlayerUpgrade{};    // what the item improves in the players themselves

    // Only for vehicles. The players can have one of each kind at a time.
    std::optional<FieldUnit> Vehicle{};
    Text AlreadyDeployed = nullptr;

    bool HasLevels() const { return Effects != nullptr; }
};

std::span<const WarShopOffer> WarShopOffers();
/// Throws if the item isn't sold.
const WarShopOffer& OfferOf(WarShopItem item);
}
