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

/// What makes every player stronger for the rest of the battle.
enum class TarvexModePlayerUpgradeType : int32_t {
    HP = 0,
    AP,
    PenetrateProtection,
    BlastProtection,
    GlobalDamageResistance,
    QuickReplenish
};

/// One row of the war shop.
struct WarShopOffer {
    using Text = std::string decltype(I18N::LanguageScheme::warShop)::*;

    WarShopItem Item;
    WarShopCategory Category;
    int Cost;    // strategy points
    Text Title, Description;
    // Of what has levels, and is bought again and again.
    Text Effects = nullptr;
    float Step = 0;    // of a level, as it is written there
    std::optional<TarvexModeUnitDataType> ArmyLevel{};
    std::optional<TarvexModePlayerUpgradeType> PlayerLevel{};
    // Of what may be in the field only once.
    std::optional<FieldUnit> Vehicle{};
    Text AlreadyDeployed = nullptr;

    bool HasLevels() const { return Effects != nullptr; }
};

std::span<const WarShopOffer> WarShopOffers();
/// What isn't sold is an error.
const WarShopOffer& OfferOf(WarShopItem item);
}
