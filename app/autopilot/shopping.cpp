// What the player buys: on the panels of a war or a stronghold, and at the shops in the level.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/text_format.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/scene/named.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/defense/construction_shops.h"
#include "game/modes/defense/map_expand_shop.h"
#include "game/modes/defense/supply_shops.h"
#include "game/modes/defense/wave_defense.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/modes/stronghold/stronghold_shops.h"
#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
using namespace WaveDefenseShop;

namespace {
constexpr int MinPriceFactor = 2;          // a weapon counts as better from this many times the price of the current one
constexpr int AssumedWeaponPrice = 25;     // defense points; assumed for the pistol from the start of the match, which no shop sells
constexpr float MaxShortErrand = 15;       // units; without time for long ways, the player only goes to shops that are nearer
constexpr double VehicleLifetime = 150;    // seconds from the purchase of a vehicle until it has probably been destroyed

// What the player buys on the shop panel of a war and on that of a stronghold, in this order. After the last purchase, the player begins
// again with the first.
constexpr WarShopItem WarPurchases[] = {
    WarShopItem::AllyWeapon,    WarShopItem::CruiseMissile, WarShopItem::AllyHealth,    WarShopItem::HMGV,
    WarShopItem::CruiseMissile, WarShopItem::AllyArmor,     WarShopItem::CruiseMissile, WarShopItem::IFV};
constexpr StrongholdCommand StrongholdPurchases[] = {StrongholdCommand::UpgradeRocketSentryGun, StrongholdCommand::UpgradeSentryGun};

/// Returns the price of a weapon if the player has seen a shop that sells it. Otherwise, assumes that the weapon is the pistol from the
/// start of the match, and returns `AssumedWeaponPrice`.
int PriceOf(Equipment weapon, const KnownLevel& level)
{
    for (const auto& known : level.Find<WaveDefenseWeaponShop>()) {
        if (!level.KnowsWeaponsOf(*known.Object))
            continue;
        const auto& weapons = known.Object->Get<WaveDefenseWeaponShop>()->m_AvailableWeapons;
        const auto item = std::ranges::find(weapons, weapon, &WeaponShopItem::Weapon);
        if (item != weapons.end())
            return item->Cost;
    }
    return AssumedWeaponPrice;
}

/// Returns the most expensive weapon of the shop that the player can pay. Returns null if none of them costs at least `MinPriceFactor`
/// times as much as the current one.
const WeaponShopItem* ChooseWeapon(const WaveDefenseWeaponShop& shop, const KnownLevel& level)
{
    const int minCost = MinPriceFactor * PriceOf(PlayerController::Instance()->CurrentWeapon()->m_EquipmentType, level);
    const WeaponShopItem* chosen = nullptr;
    for (const auto& item : shop.m_AvailableWeapons) {    // the cheapest first, so the last suitable one is the most expensive
        if (item.Cost >= minCost && item.Cost <= WaveDefense::Instance().DefensePoints())
            chosen = &item;
    }
    return chosen;
}

/// Whether there is an empty building site in a stronghold that the player can get to.
bool HasEmptySite(const KnownLevel& level, Vec2 playerPosition)
{
    return std::ranges::any_of(level.Find<StrongholdBuildingShop>(), [playerPosition](const auto& site) {
        // The shop can't be used while its building exists.
        return site.UsableAt <= Time::RealNow() && Way::HasNoGateBetween(playerPosition, site.Object->Position());
    });
}

/// Something that is sold on a panel, with the names of the buttons that lead to it.
struct PanelPurchase {
    const char* OpenButton;
    std::string TabButton, BuyButton;
    bool IsMaxLevel;    // an upgrade that can't be bought again
    bool IsAffordable;
    double RebuyDelay = 0;    // seconds until the player buys it again; only vehicles have a delay
};

PanelPurchase GetStrongholdPurchase(const Stronghold& stronghold, StrongholdCommand command)
{
    const auto& facts = FactsOf(command);
    return {.OpenButton = "OpenCommandPanelButton",
            .TabButton = "UpgradesButton",
            .BuyButton = EnumName(command),
            .IsMaxLevel = stronghold.Forces().Level(command) == facts.MaxLevel(),
            .IsAffordable = stronghold.Resources() >= facts.Cost};
}

PanelPurchase GetWarPurchase(WarShopManager& shop, WarShopItem item)
{
    const auto& offer = OfferOf(item);
    const bool isArmyUpgrade = offer.ArmyUpgrade.has_value();
    const bool isMaxLevel =
        isArmyUpgrade && shop.UnitData(UnitTeam::Ally).GetLevel(*offer.ArmyUpgrade) == TarvexModeUnitSpawnData::MaxLevel;
    return {.OpenButton = "OpenWarShopButton",
            .TabButton = EnumName(offer.Category),
            .BuyButton = EnumName(offer.Item),
            .IsMaxLevel = isMaxLevel,
            .IsAffordable = shop.StrategyPoint() >= offer.Cost,
            .RebuyDelay = offer.Vehicle ? VehicleLifetime : 0};
}

/// Returns the purchase with this number on the autopilot's list for the current mode. The list repeats after its end. Returns null if the
/// mode has no shop panel.
std::optional<PanelPurchase> GetPanelPurchase(size_t number)
{
    if (const auto* stronghold = GameModeBase::Instance()->As<Stronghold>())
        return GetStrongholdPurchase(*stronghold, StrongholdPurchases[number % std::size(StrongholdPurchases)]);
    if (WarShopManager::HasInstance())
        return GetWarPurchase(WarShopManager::Instance(), WarPurchases[number % std::size(WarPurchases)]);
    return std::nullopt;
}

bool IsPanelOpen(const PanelPurchase& purchase) { return Scenes::FindNamed<Button>(purchase.TabButton) != nullptr; }

/// Returns the button that the player must click next: first the one that opens the panel, then the tab, then the buy button, which appears
/// after a click on the tab.
Ref<Button> FindNextButton(const PanelPurchase& purchase)
{
    if (!IsPanelOpen(purchase))
        return Scenes::FindNamed<Button>(purchase.OpenButton);    // null for all players but the master, because only the master buys here
    const auto buyButton = Scenes::FindNamed<Button>(purchase.BuyButton);
    return buyButton ? buyButton : Scenes::FindNamed<Button>(purchase.TabButton);
}
}

/// Buys things on the panel of a war or a stronghold, one click in each call. The match goes on behind the panel, so the player only opens
/// it while no enemy is in view.
void Autopilot::BuyOnPanel()
{
    m_CanBuyOnPanel = false;
    const auto purchase = GetPanelPurchase(m_NextPurchase);
    if (!purchase)
        return;
    const auto closePanel = [&] {
        if (IsPanelOpen(*purchase))
            m_Hands.Tap(ActionKey::ClosePanel);
    };
    // A vehicle counts as owned until it has probably been destroyed.
    const bool isOwned = purchase->IsMaxLevel || Time::RealNow() < m_OwnedUntil[purchase->BuyButton];
    if (isOwned) {
        ++m_NextPurchase;
        closePanel();
        return;
    }
    const auto button = FindNextButton(*purchase);
    const bool savesForBuilding = HasEmptySite(m_Level, m_Sight.PlayerPosition);
    m_CanBuyOnPanel = button && purchase->IsAffordable && !savesForBuilding;
    if (!m_CanBuyOnPanel || !m_Sight.Enemies.empty()) {
        closePanel();
        return;
    }
    const bool isBuyButton = button->Object().Name() == purchase->BuyButton;
    const bool hasClicked = m_Hands.TryClick(*button);
    if (isBuyButton && hasClicked) {
        ++m_NextPurchase;
        m_OwnedUntil[purchase->BuyButton] = Time::RealNow() + purchase->RebuyDelay;
    }
}

// The functions below buy at the shops that stand in the level, not on the panels.

namespace {
template <class Kind>
bool IsKind(const Sight::Fixture& shop, const KnownLevel&)
{
    return shop.Object->Get<Kind>() != nullptr;
}

bool IsEmptyGunSite(const Sight::Fixture& shop, const KnownLevel&)
{
    return !shop.HasBuilding && shop.Object->Get<WaveDefenseSentryGunShop>();
}

/// Whether the shop sells a better weapon, or the player doesn't know yet what it sells.
bool MaySellBetterWeapon(const Sight::Fixture& shop, const KnownLevel& level)
{
    const auto weaponShop = shop.Object->Get<WaveDefenseWeaponShop>();
    return weaponShop && (!level.KnowsWeaponsOf(*shop.Object) || ChooseWeapon(*weaponShop, level));
}

struct ShopWish {
    bool (*IsFulfilledBy)(const Sight::Fixture& shop, const KnownLevel& level);
    bool IsWorthSaving;    // until the player can pay it, the player doesn't buy less important things
};
/// What the player wants besides ammo and health. The most important wish comes first.
constexpr ShopWish Wishes[] = {{.IsFulfilledBy = IsEmptyGunSite, .IsWorthSaving = true},
                               {.IsFulfilledBy = MaySellBetterWeapon, .IsWorthSaving = false},
                               {.IsFulfilledBy = IsKind<WaveDefenseMapExpandShop>, .IsWorthSaving = true},
                               {.IsFulfilledBy = IsKind<ConstructionShop>, .IsWorthSaving = false},
                               {.IsFulfilledBy = IsKind<StrongholdShop>, .IsWorthSaving = false}};

int GetMoney()
{
    const auto* stronghold = GameModeBase::Instance()->As<Stronghold>();
    return stronghold ? stronghold->Resources() : WaveDefense::Instance().DefensePoints();
}

/// Returns the first of the shops that sells what is wanted for at most `maxPrice`, or null.
Ref<Shop> FindShop(const std::vector<Sight::Fixture>& shops, const KnownLevel& level,
                   bool (*isWanted)(const Sight::Fixture& shop, const KnownLevel& level), int maxPrice)
{
    for (const auto& shop : shops) {
        if (shop.Price <= maxPrice && isWanted(shop, level))
            return shop.Object->Get<Shop>();
    }
    return nullptr;
}
}

/// Returns the open shops that the player can get to, the nearest first.
std::vector<Sight::Fixture> Autopilot::FindOpenShops() const
{
    auto shops = m_Level.Find<Shop>();
    std::erase_if(shops, [this](const auto& shop) {
        const bool isOpen = shop.UsableAt <= Time::RealNow();
        const bool isUsable = isOpen && Way::HasNoGateBetween(m_Sight.PlayerPosition, shop.Object->Position());
        return !isUsable;
    });
    std::ranges::sort(shops, {}, [this](const auto& shop) { return GetWayCost(shop.Object->Position().x); });
    return shops;
}

/// Returns the nearest shop that sells what the player needs most and can pay: ammo, then health, then the `Wishes` in their order. Returns
/// null if there is no such shop, or if the player is saving money for a wish.
Ref<Shop> Autopilot::ChooseShop() const
{
    auto shops = FindOpenShops();
    if (shops.empty())
        return nullptr;
    const auto findShop = [&](auto isWanted, int maxPrice) { return FindShop(shops, m_Level, isWanted, maxPrice); };
    const int money = GetMoney();
    if (m_Sight.IsLowOnAmmo) {
        if (const auto shop = findShop(IsKind<WaveDefenseAmmoShop>, money))
            return shop;
    }
    if (m_Sight.Health < LowHealth) {
        if (const auto shop = findShop(IsKind<WaveDefenseHealShop>, money))
            return shop;
    }

    const bool hasTimeForLongWays = !m_Goal && HasTimeForErrands();
    if (!hasTimeForLongWays)
        std::erase_if(shops, [this](const auto& shop) { return GetWayCost(shop.Object->Position().x) > MaxShortErrand; });
    for (const auto& wish : Wishes) {
        if (const auto shop = findShop(wish.IsFulfilledBy, money))
            return shop;
        constexpr int anyPrice = std::numeric_limits<int>::max();
        const bool savesMoney = wish.IsWorthSaving && findShop(wish.IsFulfilledBy, anyPrice);
        if (savesMoney)
            return nullptr;    // buys nothing that is less important
    }
    return nullptr;
}

/// Goes to the shop that `ChooseShop` returns, and buys there. Returns whether this keeps the player busy.
bool Autopilot::TryGoShopping()
{
    const bool canStopFighting = m_Sight.Enemies.empty() || IsOutOfAmmo();    // without ammo, the player can't fight anyway
    const auto shop = canStopFighting ? ChooseShop() : nullptr;
    if (!shop)
        return false;
    const float shopX = shop->Object().Position().x;
    const bool isAtShop = m_Sight.InteractText == shop->GetShopText() && DistanceTo(shopX) <= DoorReach;
    if (!isAtShop) {
        RunTo(shopX);
        return true;
    }
    const bool isListOpen = shop->Get<WaveDefenseWeaponShop>() && WeaponShopManager::Instance().Opened();
    if (isListOpen)
        BuyFromWeaponList(shop->Object());
    else
        m_Hands.Tap(ActionKey::Interact);    // buys, or opens the list of weapons
    return true;
}

/// Selects the best weapon on the open list of the shop, then buys it, one click in each call.
void Autopilot::BuyFromWeaponList(const SceneObject& weaponShop)
{
    const bool hasReadList = m_Level.KnowsWeaponsOf(weaponShop);
    if (!hasReadList)
        return;    // the list has only just opened, and the player needs a moment to read it
    // Never null, because the player only goes to shops that sell a better weapon.
    const auto& item = *ChooseWeapon(*weaponShop.Get<WaveDefenseWeaponShop>(), m_Level);
    const auto& panel = WeaponShopManager::Instance();
    const auto weaponButton = Scenes::FindNamed<Button>(EnumName(item.Weapon));
    if (!weaponButton) {    // this is still the list of another shop
        m_Hands.TryClick(*panel.m_ExitButton);
        return;
    }
    // The purchase button shows the price of the selected weapon. Another weapon at the same price is just as good.
    const std::string priceText = FormatText("({0} DP)", item.Cost);
    const bool isSelected = panel.m_PurchaseButton->Caption()->Text().ends_with(priceText);
    m_Hands.TryClick(isSelected ? *panel.m_PurchaseButton : *weaponButton);
}

/// Whether the interact button offers what a shop sells.
bool Autopilot::IsAtShop() const
{
    const auto hasText = [this](const Sight::Fixture& shop) { return shop.Object->Get<Shop>()->GetShopText() == m_Sight.InteractText; };
    return std::ranges::any_of(m_Level.Find<Shop>(), hasText);
}

/// Returns the x where the player should stay in a stronghold: just behind the foremost building that isn't overrun, because a building is
/// repaired while a player is near. Returns null if there is no such building.
std::optional<float> Autopilot::FindPost() const
{
    constexpr float distanceBehind = 1.5f;    // units to the left, because the enemies come from the right
    std::optional<float> post;
    for (const auto& buildingShop : m_Level.Find<StrongholdBuildingShop>()) {
        const float x = buildingShop.Object->Position().x - distanceBehind;
        const bool isForemost = !post || x > *post;
        if (buildingShop.HasBuilding && isForemost && !IsOverrun(x))
            post = x;
    }
    return post;
}

void Autopilot::RememberCrowd()
{
    constexpr size_t maxLooseEnemies = 5;    // more enemies in view are a crowd
    if (m_Sight.Enemies.size() <= maxLooseEnemies)
        return;
    m_CrowdSeenAt = Time::RealNow();
    m_CrowdX = std::ranges::min(m_Sight.Enemies, {}, [](const auto& enemy) { return enemy.Position.x; }).Position.x;
}

/// Whether several enemies are near `x`, or a crowd that was seen a short time ago can shoot at this place.
bool Autopilot::IsOverrun(float x) const
{
    constexpr double memorySeconds = 30;
    constexpr float shootingRange = 20;    // units
    const bool areEnemiesNear = CountEnemies(x, CloseDistance) > MaxEnemiesToPass;
    const bool remembersCrowd = Time::RealNow() < m_CrowdSeenAt + memorySeconds;
    const bool isInRange = x > m_CrowdX - shootingRange;    // also far to the right of the crowd, where more enemies come from
    return areEnemiesNear || (remembersCrowd && isInRange);
}
}
