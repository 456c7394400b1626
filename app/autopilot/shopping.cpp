// What he buys where it is sold: for a war, and for a place that he holds.

#include "app/autopilot/autopilot.h"
#include "app/autopilot/way.h"
#include "engine/core/time.h"
#include "engine/interface/button.h"
#include "engine/scene/named.h"
#include "game/modes/capture/war_shop_manager.h"
#include "game/modes/defense/construction_shops.h"
#include "game/modes/defense/map_expand_shop.h"
#include "game/modes/defense/supply_shops.h"
#include "game/modes/defense/wave_defense_mode_base.h"
#include "game/modes/defense/weapon_shop.h"
#include "game/modes/stronghold/stronghold.h"
#include "game/modes/stronghold/stronghold_shops.h"
#include "game/player/player_controller.h"

using namespace Korvane;
using namespace Korvane::WaveDefenseShop;

namespace {
constexpr int WorthTheChange = 2;          // times the price of the weapon in his hand
constexpr int FirstWeaponPrice = 25;       // of the pistol he begins with, which nobody sells

/// In a war shop, one after the other and then anew.
constexpr WarShopItem Wishes[] = {WarShopItem::AllyWeapon,    WarShopItem::CruiseMissile, WarShopItem::AllyHealth,    WarShopItem::HMGV,
                                  WarShopItem::CruiseMissile, WarShopItem::AllyArmor,     WarShopItem::CruiseMissile, WarShopItem::IFV};

/// In a stronghold, one after the other and then anew.
constexpr StrongholdCommand Orders[] = {StrongholdCommand::UpgradeRocketSentryGun, StrongholdCommand::UpgradeSentryGun};

/// He has it from a rack, or began with it.
int PriceOf(Equipment weapon)
{
    for (const auto& stall : Scenes::FindAll<WaveDefenseWeaponShop>()) {
        const auto item = std::ranges::find(stall->m_AvailableWeapons, weapon, &WeaponShopItem::Weapon);
        if (item != stall->m_AvailableWeapons.end())
            return item->Cost;
    }
    return FirstWeaponPrice;
}

/// The dearest that he can pay, if it is much better than what he holds.
const WeaponShopItem* ChooseWeapon(const WaveDefenseWeaponShop& stall)
{
    const int least = WorthTheChange * PriceOf(PlayerController::Instance()->CurrentWeapon()->m_EquipmentType);
    const WeaponShopItem* chosen = nullptr;
    for (const auto& item : stall.m_AvailableWeapons) {    // the cheapest first
        if (item.Cost >= least && item.Cost <= WaveDefenseModeBase::Instance().DefensePoints())
            chosen = &item;
    }
    return chosen;
}

/// In a stronghold, within the gates.
bool IsSomethingToBuild(const KnownLevel& level, Vec2 from)
{
    return std::ranges::any_of(level.FindServing<StrongholdUnitShop>(Time::RealNow()),
                               [from](const auto& site) { return Way::IsWithinGates(from, site->Object().Position().xy()); });
}

/// Something that is sold in a window, and the buttons on the way to it.
struct Wish {
    const char* Open;
    std::string Tab, Buy;
    bool IsThere, CanPay;
};

/// None where there is no such window.
std::optional<Wish> FindWish(size_t number)
{
    if (const auto* stronghold = GameModeBase::Instance()->As<Stronghold>()) {
        const auto& facts = FactsOf(Orders[number % std::size(Orders)]);
        const bool isThere = stronghold->Forces().Level(facts.Command) == facts.MaxLevel();
        return Wish{"OpenCommandPanelButton", "UpgradesButton", EnumName(facts.Command), isThere, stronghold->Resources() >= facts.Cost};
    }
    if (!WarShopManager::HasInstance())
        return std::nullopt;
    auto& shop = WarShopManager::Instance();
    const auto& offer = OfferOf(Wishes[number % std::size(Wishes)]);
    const bool isThere = (offer.Vehicle && shop.Deployed(*offer.Vehicle) > 0) ||
                         (offer.ArmyLevel && shop.UnitData(UnitTeam::Ally).GetLevel(*offer.ArmyLevel) == TarvexModeUnitSpawnData::MaxLevel);
    return Wish{"OpenWarShopButton", EnumName(offer.Category), EnumName(offer.Item), isThere, shop.StrategyPoint() >= offer.Cost};
}
}

/// He saves for what he wants next. The fight goes on behind the window, so he opens it only when nobody is in sight, and
/// walks on meanwhile.
void Autopilot::BuyReinforcements()
{
    m_CanBuy = false;    // the last match may have had a shop
    const auto wish = FindWish(m_Bought);
    if (!wish)
        return;
    const auto tab = Scenes::FindNamed<Button>(wish->Tab);
    const auto way = tab ? tab : Scenes::FindNamed<Button>(wish->Open);    // a guest has none
    m_CanBuy = way && !wish->IsThere && wish->CanPay && !IsSomethingToBuild(m_Level, m_Now.Me);
    if (!m_CanBuy || !m_Now.Enemies.empty()) {
        m_Bought += wish->IsThere;
        if (tab)    // it is open
            m_Hands.Tap(Key::Escape);
    } else if (const auto buy = Scenes::FindNamed<Button>(wish->Buy)) {
        m_Bought += m_Hands.Click(*buy);
    } else {
        m_Hands.Click(*way);
    }
}

// Where a place is held.

namespace {
template <class Kind>
bool Is(const Shop& stall)
{
    return dynamic_cast<const Kind*>(&stall) != nullptr;
}

bool SellsBetterWeapon(const Shop& stall)
{
    const auto* rack = dynamic_cast<const WaveDefenseWeaponShop*>(&stall);
    return rack && ChooseWeapon(*rack);
}

/// After rounds and health, the most urgent first. For the guns and the ground he saves.
struct Want {
    bool (*Is)(const Shop& stall);
    bool IsWorthSaving;
    bool IsNew = false;    // nothing stands there yet
};
constexpr Want Wants[] = {{Is<WaveDefenseSentryGunShop>, true, true},
                          {SellsBetterWeapon, false},
                          {Is<WaveDefenseMapExpandShop>, true},
                          {Is<ConstructionShop>, false},
                          {Is<StrongholdShop>, false}};
}

/// The nearest that has what he wants most and can pay; none while he saves.
const Shop* Autopilot::ChooseStall() const
{
    std::vector<Ref<Shop>> stalls;
    for (const auto& stall : m_Level.FindServing<Shop>(Time::RealNow())) {
        if (Way::IsWithinGates(m_Now.Me, stall->Object().Position().xy()))
            stalls.push_back(stall);
    }
    std::ranges::sort(stalls, {}, [this](const auto& stall) { return WayTo(stall->Object().Position().x); });
    const auto find = [&](const auto& isWanted) {
        const auto found = std::ranges::find_if(stalls, [&](const auto& stall) { return isWanted(*stall) && stall->GetRefusal().empty(); });
        return found == stalls.end() ? nullptr : found->Get();
    };
    const Shop* stall = m_Now.IsShortOfRounds ? find(Is<WaveDefenseAmmoShop>) : nullptr;
    if (!stall && m_Now.Health < Hurt)
        stall = find(Is<WaveDefenseHealShop>);
    const auto builtUp = m_Level.FindBuiltUp<Shop>();
    for (const auto& want : Wants) {
        if (stall)
            break;
        const auto isWanted = [&](const Shop& other) {
            return want.Is(other) && !(want.IsNew && std::ranges::any_of(builtUp, [&](const auto& site) { return site.Get() == &other; }));
        };
        stall = find(isWanted);
        if (!stall && want.IsWorthSaving && std::ranges::any_of(stalls, [&](const auto& other) { return isWanted(*other); }))
            break;
    }
    return stall;
}

bool Autopilot::GoShopping()
{
    const Shop* stall = m_Now.Enemies.empty() || IsOutOfRounds() ? ChooseStall() : nullptr;
    if (!stall)
        return false;
    Travel(stall->Object().Position().x);
    if (m_Now.Use != stall->GetShopText())
        return true;
    const auto* rack = dynamic_cast<const WaveDefenseWeaponShop*>(stall);
    if (!rack || !WeaponShopManager::Instance().Opened()) {
        m_Hands.Tap(Key::E);
        return true;
    }
    const auto weapon = Scenes::FindNamed<Button>(EnumName(ChooseWeapon(*rack)->Weapon));
    if (!weapon) {    // another rack's window is still open; Escape would pause the match if he has just left that rack
        m_Hands.Click(*WeaponShopManager::Instance().m_ExitButton);
        return true;
    }
    weapon->Click();
    Scenes::FindNamed<Button>("PurchaseButton")->Click();
    return true;
}

bool Autopilot::IsAtStall() const
{
    return std::ranges::any_of(m_Level.FindAll<Shop>(), [this](const auto& stall) { return stall->GetShopText() == m_Now.Use; });
}

/// In a stronghold he stays behind the foremost thing that he built and that still holds: it is mended meanwhile.
std::optional<float> Autopilot::FindPost() const
{
    constexpr float behind = 1.5f;    // units
    std::optional<float> post;
    for (const auto& site : m_Level.FindBuiltUp<StrongholdUnitShop>()) {
        const float x = site->Object().Position().x - behind;
        if (!IsOverrun(x))
            post = std::max(post.value_or(0), x);
    }
    return post;
}
