// What he buys where it is sold: for a war, and for a place that he holds.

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
constexpr int WorthTheChange = 2;       // times the price of the weapon in his hand
constexpr float ShortErrand = 15;       // units
constexpr double VehicleLasts = 150;    // seconds
constexpr int FirstWeaponPrice = 25;    // of the pistol he begins with, which nobody sells

/// In a war shop, one after the other and then anew.
constexpr WarShopItem Wishes[] = {WarShopItem::AllyWeapon,    WarShopItem::CruiseMissile, WarShopItem::AllyHealth,    WarShopItem::HMGV,
                                  WarShopItem::CruiseMissile, WarShopItem::AllyArmor,     WarShopItem::CruiseMissile, WarShopItem::IFV};

/// In a stronghold, one after the other and then anew.
constexpr StrongholdCommand Orders[] = {StrongholdCommand::UpgradeRocketSentryGun, StrongholdCommand::UpgradeSentryGun};

/// He has it from a rack, or began with it.
int PriceOf(Equipment weapon, const KnownLevel& level)
{
    for (const auto& known : level.Find<WaveDefenseWeaponShop>()) {
        if (!level.HasOpened(*known.What))
            continue;
        const auto stall = known.What->Get<WaveDefenseWeaponShop>();
        const auto item = std::ranges::find(stall->m_AvailableWeapons, weapon, &WeaponShopItem::Weapon);
        if (item != stall->m_AvailableWeapons.end())
            return item->Cost;
    }
    return FirstWeaponPrice;
}

/// The dearest that he can pay, if it is much better than what he holds.
const WeaponShopItem* ChooseWeapon(const WaveDefenseWeaponShop& stall, const KnownLevel& level)
{
    const int least = WorthTheChange * PriceOf(PlayerController::Instance()->CurrentWeapon()->m_EquipmentType, level);
    const WeaponShopItem* chosen = nullptr;
    for (const auto& item : stall.m_AvailableWeapons) {    // the cheapest first
        if (item.Cost >= least && item.Cost <= WaveDefense::Instance().DefensePoints())
            chosen = &item;
    }
    return chosen;
}

/// In a stronghold, within the gates.
bool IsSomethingToBuild(const KnownLevel& level, Vec2 from)
{
    return std::ranges::any_of(level.Find<StrongholdUnitShop>(), [from](const auto& site) {
        return site.ServesFrom <= Time::RealNow() && Way::IsWithinGates(from, site.What->Position());
    });
}

/// Something that is sold in a window, and the buttons on the way to it.
struct Wish {
    const char* Open;
    std::string Tab, Buy;
    bool IsThere, CanPay;
    double Lasts = 0;    // seconds, he reckons: what became of a vehicle, the window doesn't say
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
    const bool isThere = offer.ArmyLevel && shop.UnitData(UnitTeam::Ally).GetLevel(*offer.ArmyLevel) == TarvexModeUnitSpawnData::MaxLevel;
    return Wish{"OpenWarShopButton",
                EnumName(offer.Category),
                EnumName(offer.Item),
                isThere,
                shop.StrategyPoint() >= offer.Cost,
                offer.Vehicle ? VehicleLasts : 0};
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
    const bool isThere = wish->IsThere || Time::RealNow() < m_HasUntil[wish->Buy];
    const auto tab = Scenes::FindNamed<Button>(wish->Tab);
    const auto way = tab ? tab : Scenes::FindNamed<Button>(wish->Open);    // a guest has none
    m_CanBuy = way && !isThere && wish->CanPay && !IsSomethingToBuild(m_Level, m_Now.Me);
    if (!m_CanBuy || !m_Now.Enemies.empty()) {
        m_Bought += isThere;
        if (tab)    // it is open
            m_Hands.Tap(Key::Escape);
    } else if (const auto buy = Scenes::FindNamed<Button>(wish->Buy)) {
        if (m_Hands.Click(*buy)) {
            ++m_Bought;
            m_HasUntil[wish->Buy] = Time::RealNow() + wish->Lasts;
        }
    } else {
        m_Hands.Click(*way);
    }
}

// Where a place is held.

namespace {
template <class Kind>
bool Is(const Sight::Fixture& stall, const KnownLevel&)
{
    return stall.What->Get<Kind>() != nullptr;
}

bool IsGunToBuild(const Sight::Fixture& stall, const KnownLevel&)
{
    return !stall.IsBuiltUp && stall.What->Get<WaveDefenseSentryGunShop>();
}

/// As far as he knows: he looks into every rack once.
bool SellsBetterWeapon(const Sight::Fixture& stall, const KnownLevel& level)
{
    const auto rack = stall.What->Get<WaveDefenseWeaponShop>();
    return rack && (!level.HasOpened(*stall.What) || ChooseWeapon(*rack, level));
}

/// After rounds and health, the most urgent first. For the guns and the ground he saves.
struct Want {
    bool (*Is)(const Sight::Fixture& stall, const KnownLevel& level);
    bool IsWorthSaving;
};
constexpr Want Wants[] = {{IsGunToBuild, true},
                          {SellsBetterWeapon, false},
                          {Is<WaveDefenseMapExpandShop>, true},
                          {Is<ConstructionShop>, false},
                          {Is<StrongholdShop>, false}};

int CountMoney()
{
    const auto* stronghold = GameModeBase::Instance()->As<Stronghold>();
    return stronghold ? stronghold->Resources() : WaveDefense::Instance().DefensePoints();
}
}

/// The nearest that has what he wants most and can pay; none while he saves.
Ref<Shop> Autopilot::ChooseStall() const
{
    auto stalls = m_Level.Find<Shop>();
    std::erase_if(stalls, [this](const auto& stall) {
        return stall.ServesFrom > Time::RealNow() || !Way::IsWithinGates(m_Now.Me, stall.What->Position());
    });
    std::ranges::sort(stalls, {}, [this](const auto& stall) { return WayTo(stall.What->Position().x); });
    const auto find = [&](const auto& is, int money) -> Ref<Shop> {
        const auto found = std::ranges::find_if(stalls, [&](const auto& stall) { return stall.Price <= money && is(stall, m_Level); });
        return found == stalls.end() ? nullptr : found->What->template Get<Shop>();
    };
    if (stalls.empty())
        return nullptr;
    const int money = CountMoney();
    auto stall = m_Now.IsShortOfRounds ? find(Is<WaveDefenseAmmoShop>, money) : nullptr;
    if (!stall && m_Now.Health < Hurt)
        stall = find(Is<WaveDefenseHealShop>, money);
    if (m_Objective || !HasTimeForErrands())
        std::erase_if(stalls, [this](const auto& other) { return WayTo(other.What->Position().x) > ShortErrand; });
    for (const auto& want : Wants) {
        if (stall)
            break;
        constexpr int allMoney = std::numeric_limits<int>::max();
        stall = find(want.Is, money);
        if (!stall && want.IsWorthSaving && find(want.Is, allMoney))
            break;
    }
    return stall;
}

bool Autopilot::GoShopping()
{
    const auto stall = m_Now.Enemies.empty() || IsOutOfRounds() ? ChooseStall() : nullptr;
    if (!stall)
        return false;
    const float x = stall->Object().Position().x;
    if (m_Now.Use != stall->GetShopText() || std::abs(x - m_Now.Me.x) > DoorReach) {
        Travel(x);
        return true;
    }
    const auto rack = stall->Get<WaveDefenseWeaponShop>();
    if (!rack || !WeaponShopManager::Instance().Opened()) {
        m_Hands.Tap(Key::E);
        return true;
    }
    const auto& window = WeaponShopManager::Instance();
    if (!m_Level.HasOpened(rack->Object()))    // he is still reading
        return true;
    const auto& item = *ChooseWeapon(*rack, m_Level);
    const auto weapon = Scenes::FindNamed<Button>(EnumName(item.Weapon));
    const bool isMarked = window.m_PurchaseButton->Caption()->Text().ends_with(FormatText("({0} DP)", item.Cost));
    if (!weapon)    // another rack's window is still open; Escape would pause the match if he has just left that rack
        m_Hands.Click(*window.m_ExitButton);
    else
        m_Hands.Click(isMarked ? *window.m_PurchaseButton : *weapon);
    return true;
}

bool Autopilot::IsAtStall() const
{
    const auto offersIt = [this](const Sight::Fixture& stall) { return stall.What->Get<Shop>()->GetShopText() == m_Now.Use; };
    return std::ranges::any_of(m_Level.Find<Shop>(), offersIt);
}

/// In a stronghold he stays behind the foremost thing that he built and that still holds: it is mended meanwhile.
std::optional<float> Autopilot::FindPost() const
{
    constexpr float behind = 1.5f;    // units
    std::optional<float> post;
    for (const auto& site : m_Level.Find<StrongholdUnitShop>()) {
        const float x = site.What->Position().x - behind;
        if (site.IsBuiltUp && !IsOverrun(x))
            post = std::max(post.value_or(0), x);
    }
    return post;
}

void Autopilot::RememberCrowd()
{
    constexpr size_t crowd = 5;
    if (m_Now.Enemies.size() <= crowd)
        return;
    m_SawCrowdAt = Time::RealNow();
    m_Crowd = std::ranges::min(m_Now.Enemies, {}, [](const auto& enemy) { return enemy.Place.x; }).Place.x;
}

/// Enemies are there, or fire that far: to a stronghold they come from the right.
bool Autopilot::IsOverrun(float x) const
{
    constexpr double remembered = 30;    // seconds
    constexpr float shot = 20;           // units
    return CountEnemies(x, TooClose) > FewEnough || (Time::RealNow() < m_SawCrowdAt + remembered && x > m_Crowd - shot);
}
}
