#include "app/autopilot/career.h"
#include "engine/core/random.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/scene/named.h"
#include "game/equipment/item_table.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/kinds/items.h"
#include "game/menus/main_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/loadout.h"

#include <charconv>

namespace Korvane {
using View::EquipmentSelectMode;

namespace {
constexpr const char* PerkButtons[] = {"Rifleman", "AssaultRecon", "Shotgunner", "Marksman", "MachineGunner"};
constexpr EquipmentSelectMode Slots[] = {EquipmentSelectMode::PrimaryWeapon, EquipmentSelectMode::Armor, EquipmentSelectMode::Med};
constexpr float MinPriceFactor = 1.25f;    // an item counts as better from this many times the price of the current one
constexpr size_t MaxCandidates = 3;        // the player chooses among this many items at random, because players have different tastes
constexpr int MinCashFactor = 3;           // the player only buys an upgrade if the cash is at least this many times its price

/// An upgrade that the player can buy between matches: the names of the buttons to click, one after the other.
struct Upgrade {
    const char* ScreenButton;
    const char* ChoiceButton;    // null if the screen offers nothing to choose
    const char* BuyButton;
};
constexpr Upgrade Upgrades[] = {
    {"CharacterUpgradeButton", nullptr, "EnhanceHealthCashButton"},
    {"SkillsButton", "ToughSkinButton", "BuySkillWithCashButton"},
    {"SkillsButton", "HardBulletButton", "BuySkillWithCashButton"},
    {"SkillsButton", "FastReloadButton", "BuySkillWithCashButton"},
};

PerkEquipment& CurrentLoadout() { return PlayerDataManager::SavedData().GetPerkEquipment(GlobalData::GetCurrentPerkType()); }

/// Returns a random one of the most expensive items that the player can pay, or null if none is much more expensive than the current one.
std::optional<Equipment> ChooseItem(EquipmentSelectMode slotType)
{
    const auto& slot = View::Loadout::GetSlot(slotType);
    const int cash = PlayerDataManager::SavedData().cash;
    const auto priceOf = [](Equipment item) { return item == Equipment::None ? 0 : FindItem(item)->Price.Cash; };
    const auto currentPrice = static_cast<float>(priceOf(slot.ItemIn(CurrentLoadout())));
    const float minPrice = std::max(currentPrice * MinPriceFactor, 1.0f);    // at least 1, because free items are never better
    std::vector<Equipment> candidates;
    const auto groups = View::Loadout::GetChoices(slot, CurrentLoadout(), PlayerDataManager::ActivePerk());
    for (const auto item : groups.front().Items) {    // of a weapon type that suits the perk; armor and medicine have only one group
        if (item == Equipment::None || FindItem(item)->Price.IsGoldOnly)
            continue;
        const int price = priceOf(item);
        if (price <= cash && static_cast<float>(price) >= minPrice)
            candidates.push_back(item);
    }
    if (candidates.empty())
        return std::nullopt;
    std::ranges::stable_sort(candidates, std::greater(), priceOf);    // the most expensive first
    candidates.resize(std::min(candidates.size(), MaxCandidates));
    return Random::Pick(candidates);
}

/// Reads the price from the text of a button, such as "Buy (1,250$)". Returns null if the text contains no number.
std::optional<int> ReadPrice(const Button& button)
{
    std::string text = button.Caption()->Text();
    std::erase(text, ',');
    const auto digit = text.find_first_of("0123456789");
    int price = 0;
    if (digit == text.npos || std::from_chars(text.data() + digit, text.data() + text.size(), price).ec != std::errc())
        return std::nullopt;
    return price;
}
}

Routine Career::CoGoShopping()
{
    View::ViewManager::HidePopup();    // the daily reward
    Dialog::CloseAll();                // the question whether the player likes the game
    co_await CoBuyEquipment();
    co_await CoBuyUpgrades();
}

/// Clicks the button and waits until the menu has changed.
Routine Career::CoClick(std::string buttonName)
{
    const auto button = Scenes::FindNamed<Button>(buttonName);
    if (!button)
        throw Error("There is no button " + buttonName);
    button->Click();
    // Components that the click has created start in the next frame, and may change the menu in the one after.
    co_await NextFrame();
    co_await NextFrame();
}

/// Chooses better equipment on the equipment screen, and buys what the player doesn't own yet.
Routine Career::CoBuyEquipment()
{
    co_await CoClick("EquipmentButton");
    if (m_PerkButton.empty())    // the player chooses a perk once, and keeps it for the whole career
        m_PerkButton = Random::Pick(PerkButtons);
    co_await CoClick(m_PerkButton);
    for (const auto slot : Slots) {
        const auto item = ChooseItem(slot);
        if (!item)
            continue;
        const std::string name = EnumName(*item);
        co_await CoClick(EnumName(slot) + "Button");    // opens the list of items
        co_await CoClick(name);                         // selects the item
        if (!PlayerDataManager::SavedData().HasEquipment(*item))
            co_await CoClick("BuyWithCashButton");
        // A purchase also equips the item, unless it is a weapon.
        const bool isEquipped = View::Loadout::GetSlot(slot).ItemIn(CurrentLoadout()) == *item;
        if (!isEquipped)
            co_await CoClick("EquipButton");
        m_ChosenItems += " " + name;
    }
    View::ViewManager::SwitchTo<View::MainView>();
    co_await NextFrame();
}

/// Buys the next level of each upgrade for which there is plenty of cash.
Routine Career::CoBuyUpgrades()
{
    for (const auto& upgrade : Upgrades) {
        co_await CoClick(upgrade.ScreenButton);
        if (upgrade.ChoiceButton)
            co_await CoClick(upgrade.ChoiceButton);
        const auto buyButton = Scenes::FindNamed<Button>(upgrade.BuyButton);
        // The button is disabled when the highest level is reached.
        const auto price = buyButton && buyButton->IsInteractable() ? ReadPrice(*buyButton) : std::nullopt;
        if (price && *price * MinCashFactor <= PlayerDataManager::SavedData().cash) {
            co_await CoClick(upgrade.BuyButton);
            const char* upgradeName = upgrade.ChoiceButton ? upgrade.ChoiceButton : upgrade.BuyButton;
            m_ChosenItems += std::string(" ") + upgradeName;    // for the table that `CoPlayMatches` prints
        }
        View::ViewManager::SwitchTo<View::MainView>();
        co_await NextFrame();
    }
}
}
