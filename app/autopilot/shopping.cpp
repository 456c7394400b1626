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

namespace Korvane {
using namespace WaveDefenseShop;

namespace {
constexpr int MinPriceFactor = 2;         // a weapon must cost at least this many times the price of the current one to be better
constexpr int AssumedWeaponPrice = 25;    // defense points; assumed for the pistol from the start of the match, which no shop sells
constexpr float MaxShortErrand = 15;      // units to a shop; in a hurry, the player goes no farther
constexpr double VehicleSeconds = 150;    // how long a bought vehicle is assumed to last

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
        return site.UsableAt <= Time::RealNow() && Way::IsWithinGates(playerPosition, site.Object->Position());
    });
}

/// Something that is sold on a panel, with the names of the buttons that lead to it.
struct PanelPurchase {
    const char* OpenButton;
    std::string TabButton, BuyButton;
    bool IsOwned, IsAffordable;
    double Duration = 0;    // seconds until the player may buy it again
};

/// Returns the purchase with this number from the list for the current mode; after the last purchase, the numbers go on with the first.
/// Returns null if the mode has no such panel. `IsOwned` is only true for upgrades at their highest level.
std::optional<PanelPurchase> GetPanelPurchase(size_t number)
{
    if (const auto* stronghold = GameModeBase::Instance()->As<Stronghold>()) {
        const auto& facts = FactsOf(StrongholdPurchases[number % std::size(StrongholdPurchases)]);
        const bool isMaxLevel = stronghold->Forces().Level(facts.Command) == facts.MaxLevel();
        return PanelPurchase{.OpenButton = "OpenCommandPanelButton",
                             .TabButton = "UpgradesButton",
                             .BuyButton = EnumName(facts.Command),
                             .IsOwned = isMaxLevel,
                             .IsAffordable = stronghold->Resources() >= facts.Cost};
    }
    if (!WarShopManager::HasInstance())
        return std::nullopt;
    auto& shop = WarShopManager::Instance();
    const auto& offer = OfferOf(WarPurchases[number % std::size(WarPurchases)]);
    // Of the `WarPurchases`, only the upgrades of the army have a highest level.
    const bool isMaxLevel =
        offer.ArmyLevel && shop.UnitData(UnitTeam::Ally).GetLevel(*offer.ArmyLevel) == TarvexModeUnitSpawnData::MaxLevel;
    return PanelPurchase{.OpenButton = "OpenWarShopButton",
                         .TabButton = EnumName(offer.Category),
                         .BuyButton = EnumName(offer.Item),
                         .IsOwned = isMaxLevel,
                         .IsAffordable = shop.StrategyPoint() >= offer.Cost,
                         .Duration = offer.Vehicle ? VehicleSeconds : 0};    // after this time, the player buys the vehicle again
}
}

/// Clicks through the panel of a war or a stronghold to the next purchase, one click in each call. The match goes on behind the panel, so
/// it is only open while no enemy is in view.
void Autopilot::BuyOnPanel()
{
    m_CanBuyNext = false;    // stays false in modes without such a panel
    const auto purchase = GetPanelPurchase(m_NextPurchase);
    if (!purchase)
        return;
    const bool isOwned = purchase->IsOwned || Time::RealNow() < m_OwnedUntil[purchase->BuyButton];
    const auto tabButton = Scenes::FindNamed<Button>(purchase->TabButton);
    const bool isPanelOpen = tabButton != nullptr;
    // The button that has to be clicked before the buy button can be seen. Null if only the master can buy.
    const auto openingButton = isPanelOpen ? tabButton : Scenes::FindNamed<Button>(purchase->OpenButton);
    // An empty building site is more important, so the player saves the money for it.
    m_CanBuyNext = openingButton && !isOwned && purchase->IsAffordable && !HasEmptySite(m_Level, m_Sight.PlayerPosition);
    if (!m_CanBuyNext || !m_Sight.Enemies.empty()) {
        if (isOwned)
            ++m_NextPurchase;    // the player still has it: goes on to the next purchase on the list
        if (isPanelOpen)
            m_Hands.Tap(ActionKey::ClosePanel);
        return;
    }
    const auto buyButton = Scenes::FindNamed<Button>(purchase->BuyButton);
    if (!buyButton) {    // the panel or its tab isn't open yet
        m_Hands.TryClick(*openingButton);
        return;
    }
    const bool isBought = m_Hands.TryClick(*buyButton);
    if (isBought) {
        ++m_NextPurchase;
        m_OwnedUntil[purchase->BuyButton] = Time::RealNow() + purchase->Duration;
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

/// Also true if the player doesn't know yet what the shop sells.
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
}

/// Returns the nearest shop that sells what the player needs most and can pay: ammo, then health, then the `Wishes` in their order. Returns
/// null if there is no such shop, or if the player is saving money for a wish.
Ref<Shop> Autopilot::ChooseShop() const
{
    auto shops = m_Level.Find<Shop>();
    std::erase_if(shops, [this](const auto& shop) {
        return shop.UsableAt > Time::RealNow() || !Way::IsWithinGates(m_Sight.PlayerPosition, shop.Object->Position());
    });
    if (shops.empty())
        return nullptr;
    std::ranges::sort(shops, {}, [this](const auto& shop) { return GetWayCost(shop.Object->Position().x); });
    // Returns the nearest shop for which `isWanted` returns true and which isn't too expensive, or null.
    const auto findShop = [&](const auto& isWanted, int maxPrice) -> Ref<Shop> {
        const auto found = std::ranges::find_if(shops, [&](const auto& shop) { return shop.Price <= maxPrice && isWanted(shop, m_Level); });
        return found == shops.end() ? nullptr : found->Object->template Get<Shop>();
    };

    const int money = GetMoney();
    if (m_Sight.IsLowOnAmmo) {
        if (const auto shop = findShop(IsKind<WaveDefenseAmmoShop>, money))
            return shop;
    }
    if (m_Sight.Health < LowHealth) {
        if (const auto shop = findShop(IsKind<WaveDefenseHealShop>, money))
            return shop;
    }

    const bool isInHurry = m_Goal || !HasTimeForErrands();
    if (isInHurry)
        std::erase_if(shops, [this](const auto& shop) { return GetWayCost(shop.Object->Position().x) > MaxShortErrand; });
    for (const auto& wish : Wishes) {
        if (const auto shop = findShop(wish.IsFulfilledBy, money))
            return shop;
        constexpr int anyPrice = std::numeric_limits<int>::max();
        const bool isSaving = wish.IsWorthSaving && findShop(wish.IsFulfilledBy, anyPrice);
        if (isSaving)
            return nullptr;    // buys nothing that is less important
    }
    return nullptr;
}

/// Goes to the chosen shop and buys there. Returns whether this is all that the player does now.
bool Autopilot::TryGoShopping()
{
    const bool hasTime = m_Sight.Enemies.empty() || IsOutOfAmmo();
    const auto shop = hasTime ? ChooseShop() : nullptr;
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
    if (!m_Level.KnowsWeaponsOf(weaponShop))
        return;    // the list has only just opened, and the autopilot reacts to it a moment later
    // Not null: `ChooseShop` skips weapon shops that are known to sell nothing better.
    const auto& item = *ChooseWeapon(*weaponShop.Get<WaveDefenseWeaponShop>(), m_Level);
    const auto& panel = WeaponShopManager::Instance();
    const auto weaponButton = Scenes::FindNamed<Button>(EnumName(item.Weapon));
    // The purchase button only shows the price of the selected weapon. Another weapon at the same price is just as good.
    const bool isSelected = panel.m_PurchaseButton->Caption()->Text().ends_with(FormatText("({0} DP)", item.Cost));
    if (!weaponButton)
        m_Hands.TryClick(*panel.m_ExitButton);    // the panel of another shop is still open; Escape might pause the match instead
    else if (isSelected)
        m_Hands.TryClick(*panel.m_PurchaseButton);
    else
        m_Hands.TryClick(*weaponButton);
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
    for (const auto& site : m_Level.Find<StrongholdBuildingShop>()) {
        const float x = site.Object->Position().x - distanceBehind;
        if (site.HasBuilding && !IsOverrun(x))
            post = std::max(post.value_or(0), x);    // the rightmost building is the foremost one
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

/// Whether several enemies are near `x`, or `x` is in the range of a crowd that was seen a short time ago. Everything to the right of the
/// crowd counts as in its range, because the enemies of a stronghold come from there.
bool Autopilot::IsOverrun(float x) const
{
    constexpr double memorySeconds = 30;
    constexpr float shootingRange = 20;    // units
    const bool isCrowdNear = Time::RealNow() < m_CrowdSeenAt + memorySeconds && x > m_CrowdX - shootingRange;
    return CountEnemies(x, TooClose) > MaxEnemiesToPass || isCrowdNear;
}
}
