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
/// Each player has his own trade, and stays with it.
constexpr const char* Perks[] = {"Rifleman", "AssaultRecon", "Shotgunner", "Marksman", "MachineGunner"};
constexpr EquipmentSelectMode Slots[] = {EquipmentSelectMode::PrimaryWeapon, EquipmentSelectMode::Armor, EquipmentSelectMode::Med};
constexpr float WorthTheChange = 1.25f;    // times the price of what he has
constexpr size_t Favourites = 3;           // the dearest that he can pay: players differ in their taste
constexpr int TrainingShare = 3;           // a lesson may cost this part of his cash

/// What the soldier learns between matches: the screen, the lesson on it, and the button that buys it.
struct Lesson {
    const char *Screen, *Choice, *Buy;
};
constexpr Lesson Lessons[] = {
    {"CharacterUpgradeButton", nullptr, "EnhanceHealthCashButton"},
    {"SkillsButton", "ToughSkinButton", "BuySkillWithCashButton"},
    {"SkillsButton", "HardBulletButton", "BuySkillWithCashButton"},
    {"SkillsButton", "FastReloadButton", "BuySkillWithCashButton"},
};

PerkEquipment& Worn() { return PlayerDataManager::SavedData().GetPerkEquipment(GlobalData::GetCurrentPerkType()); }

/// One of the dearest that he can pay, if it is much better than what he has.
std::optional<Equipment> ChooseItem(EquipmentSelectMode mode)
{
    const auto& slot = View::Loadout::GetSlot(mode);
    const int cash = PlayerDataManager::SavedData().cash;
    const auto cost = [](Equipment item) { return item == Equipment::None ? 0 : FindItem(item)->Price.Cash; };
    const float least = std::max(static_cast<float>(cost(slot.In(Worn()))) * WorthTheChange, 1.0f);
    std::vector<Equipment> wanted;
    const auto groups = View::Loadout::GetChoices(slot, Worn(), PlayerDataManager::ActivePerk());
    for (const auto item : groups.front().Items) {    // of weapons, those of his perk
        if (item != Equipment::None && !FindItem(item)->Price.IsGoldOnly && cost(item) <= cash && static_cast<float>(cost(item)) >= least)
            wanted.push_back(item);
    }
    if (wanted.empty())
        return std::nullopt;
    std::ranges::stable_sort(wanted, std::greater(), cost);
    wanted.resize(std::min(wanted.size(), Favourites));
    return Random::Pick(wanted);
}

/// "Buy (1,250$)"
std::optional<int> PriceOn(const Button& button)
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
    View::ViewManager::HidePopup();    // today's reward
    Dialog::CloseAll();                // does he like the game?
    co_await CoBuyGear();
    co_await CoTrain();
}

Routine Career::CoPress(std::string button)
{
    const auto found = Scenes::FindNamed<Button>(button);
    if (!found)
        throw Error("There is no button " + button);
    found->Click();
    co_await NextFrame();
    co_await NextFrame();
}

Routine Career::CoBuyGear()
{
    co_await CoPress("EquipmentButton");
    if (m_Perk.empty())
        m_Perk = Random::Pick(Perks);
    co_await CoPress(m_Perk);
    for (const auto slot : Slots) {
        const auto item = ChooseItem(slot);
        if (!item)
            continue;
        const std::string name = EnumName(*item);
        co_await CoPress(EnumName(slot) + "Button");
        co_await CoPress(name);
        if (!PlayerDataManager::SavedData().HasEquipment(*item))
            co_await CoPress("BuyWithCashButton");    // all but weapons is put on at once
        if (View::Loadout::GetSlot(slot).In(Worn()) != *item)
            co_await CoPress("EquipButton");
        m_Bought += " " + name;
    }
    View::ViewManager::SwitchTo<View::MainView>();
    co_await NextFrame();
}

Routine Career::CoTrain()
{
    for (const auto& lesson : Lessons) {
        co_await CoPress(lesson.Screen);
        if (lesson.Choice)
            co_await CoPress(lesson.Choice);
        const auto buy = Scenes::FindNamed<Button>(lesson.Buy);
        const auto price = buy && buy->IsInteractable() ? PriceOn(*buy) : std::nullopt;
        if (price && *price * TrainingShare <= PlayerDataManager::SavedData().cash) {
            co_await CoPress(lesson.Buy);
            m_Bought += std::string(" ") + (lesson.Choice ? lesson.Choice : lesson.Buy);
        }
        View::ViewManager::SwitchTo<View::MainView>();
        co_await NextFrame();
    }
}
}
