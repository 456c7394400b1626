#include "game/progression/equipment_select_panel.h"

#include "engine/core/text_format.h"
#include "engine/core/utf8.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/kinds/items.h"
#include "game/progression/item_info.h"
#include "game/progression/weapon_texts.h"

namespace Korvane::View {
namespace {
std::string PriceText(const EquipmentInfo& info)
{
    const std::string price = info.goldOnly ? FormatText("<color=#ffb200>{0}G</color>", GroupedNumber(info.GoldCost()))
                                            : FormatText("<color=#1ed300>${0}</color>", GroupedNumber(info.cost));
    return LanguageManager::Data().equipmentView.unlock + "\n" + price;
}

/// Returns the short text in the corner of an item's card, or null if the card needs none.
const std::string* FindBadge(Equipment item)
{
    const auto& texts = LanguageManager::Data().equipmentView;
    if (EquipmentHelper::IsLimitedWeapon(item))
        return &texts.Limited;
    return EquipmentRules::IsNew(item) ? &texts.New : nullptr;
}
}

void EquipmentSelectPanel::Initialize()
{
    m_Panel->SetActive(false);
    m_ExitButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
    m_SearchButton->OnClick().Add(this, &EquipmentSelectPanel::AskForSearch);
    m_SearchCloseButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        SetSearch("");
    });
}

void EquipmentSelectPanel::Open(const LoadoutSlot& slot)
{
    m_Slot = &slot;
    m_TitleText->SetText(slot.Title);
    m_Panel->SetActive(true);
    m_CoveredContent->SetActive(false);
    SetSearch("");    // lists all items of the slot
}

void EquipmentSelectPanel::Close()
{
    m_Panel->SetActive(false);
    m_CoveredContent->SetActive(true);
}

bool EquipmentSelectPanel::IsOpen() const { return m_Panel->IsSelfActive(); }

/// Updates the prices and names on the cards, which a purchase or an upgrade may have changed.
void EquipmentSelectPanel::Refresh()
{
    const auto& profile = PlayerDataManager::SavedData();
    for (const auto& [item, card] : m_Cards) {
        const bool hasPrice = item != Equipment::None && !EquipmentHelper::IsLimitedWeapon(item);
        const bool mustBeBought = hasPrice && !profile.HasEquipment(item);
        card.Price->SetActive(mustBeBought);
        const bool isShown = card.ItemButton->Object().IsSelfActive();    // `UpdateList` hides the cards of other slots
        if (m_Slot->IsWeapon() && isShown)
            card.Name->SetText(WeaponTexts::GetWeaponNameText(item));    // the name contains the number of upgrades
    }
}

/// Empties the list. The cards are only hidden, because `GetCard` returns them again.
void EquipmentSelectPanel::HideCardsAndRemoveGroups()
{
    for (const auto& [item, card] : m_Cards) {
        card.ItemButton->Object().SetActive(false);
        card.ItemButton->Object().SetParent(m_Panel.Get(), Keep::LocalPose);    // otherwise it would be destroyed with its group
    }
    Utils::RemoveAllChildren(*m_Groups);
}

/// Creates the groups for the current slot and search, and puts the cards of the items into them.
void EquipmentSelectPanel::UpdateList()
{
    HideCardsAndRemoveGroups();
    const auto& perk = PlayerDataManager::ActivePerk();
    const auto& loadout = PlayerDataManager::SavedData().GetPerkEquipment(perk.perkType);
    const EquipmentCatalogue catalogue(LanguageManager::GetItemText);
    for (const auto& group : Loadout::GetChoices(*m_Slot, loadout, perk)) {
        SceneObject* groupObject = nullptr;    // created with the first item, because a search may leave the group empty
        for (const auto item : group.Items) {
            const auto info = catalogue.GetEquipmentInfo(item);
            if (!IsListed(item, info.name))
                continue;
            if (!groupObject)
                groupObject = &m_AddGroup(group.Title);
            const auto& card = GetCard(item);
            card.Name->SetText(info.name);
            ShowItemPicture(*card.Picture, info);
            card.PriceLabel->SetText(PriceText(info));
            card.ItemButton->Object().SetParent(groupObject, Keep::LocalPose);
            card.ItemButton->Object().SetActive(true);
        }
    }
    Refresh();                            // adds the number of upgrades to the names of weapons, and hides the prices of owned items
    m_ScrollRect->SetPosition({0, 1});    // the top
}

/// Whether the player may see the item, and its name contains the text of the search.
bool EquipmentSelectPanel::IsListed(Equipment item, const std::string& name) const
{
    const auto& profile = PlayerDataManager::SavedData();
    // Limited weapons are for the developers and contributors of the game. Others only get them with a reward code.
    const bool canUseLimitedWeapon = profile.CanAccessLimitedFeatures() || profile.HasEquipment(item);
    if (EquipmentHelper::IsLimitedWeapon(item) && !canUseLimitedWeapon)
        return false;
    if (EquipmentHelper::IsDevWeapon(item) && !profile.IsDeveloper())
        return false;
    const bool matchesSearch = FoldCase(name).find(m_FoldedSearch) != std::string::npos;
    return matchesSearch;
}

/// Returns the card of the item. Creates it at the first call.
EquipmentSelectPanel::Card& EquipmentSelectPanel::GetCard(Equipment item)
{
    const auto known = m_Cards.find(item);
    if (known != m_Cards.end())
        return known->second;
    const Card card = m_AddCard(EnumName(item), FindBadge(item));
    card.ItemButton->OnClick().Add(this, [this, item] { m_OnChosen.Raise(item); });
    m_Cards[item] = card;
    return m_Cards[item];
}

void EquipmentSelectPanel::AskForSearch()
{
    AudioManager::PlayClickSound();
    // The panel may no longer exist when the player answers. Then `panel` is null.
    const auto handleAnswer = [panel = Ref(*this)](const std::optional<std::string>& text) {
        const bool isCancelled = !text || text->empty();
        if (!panel || isCancelled) {
            AudioManager::PlayCancelSound();
            return;
        }
        AudioManager::PlayClickSound();
        panel->SetSearch(*text);
    };
    const auto& texts = LanguageManager::Data();
    Dialog::Prompt({.message = texts.equipmentView.EnterSearch,
                    .okText = texts.equipmentView.Search,
                    .closeText = texts.common.Cancel,
                    .OnClose = handleAnswer});
}

void EquipmentSelectPanel::SetSearch(std::string_view text)
{
    m_FoldedSearch = FoldCase(text);
    const bool canSearch = m_Slot->IsWeapon();
    m_SearchButton->Object().SetActive(canSearch && m_FoldedSearch.empty());
    m_SearchCloseButton->Object().SetActive(!m_FoldedSearch.empty());
    UpdateList();
}
}
