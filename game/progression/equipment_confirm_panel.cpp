#include "game/progression/equipment_confirm_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/equipment_rules.h"
#include "game/equipment/item_table.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/item_info.h"
#include "game/progression/purchase.h"
#include "game/progression/weapon_texts.h"

namespace Korvane::View {
namespace {
bool IsWeapon(Equipment item) { return FindItem(item)->Type != Weapon::WeaponType::Uncategorized; }
}

void EquipmentConfirmPanel::Initialize()
{
    m_Panel->SetActive(false);
    m_ExitButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
    m_EquipButton->OnClick().Add(this, [this] {
        // After a purchase, the equip button appears in place of the buy button. The second click of a double click must not equip the
        // item.
        const bool wasMeantForBuyButton = Price::WasJustPaid();
        if (!wasMeantForBuyButton)
            m_OnEquipClicked.Raise(m_Item);
    });
    m_OpenUpgradesButton->OnClick().Add(this, [this] { m_OnUpgradesClicked.Raise(m_Item); });
    m_BuyWithCashButton->OnClick().Add(this, [this] { Buy(Currency::Cash); });
    m_BuyWithGoldButton->OnClick().Add(this, [this] { Buy(Currency::Gold); });
}

void EquipmentConfirmPanel::Open(Equipment item)
{
    m_Item = item;
    Refresh();
    m_Panel->SetActive(true);
}

void EquipmentConfirmPanel::Refresh()
{
    const auto info = InfoOf(m_Item);
    const bool isWeapon = IsWeapon(m_Item);
    m_GlowImage->SetPicture(EquipmentCatalogue::GetGlowImage(info));
    ShowItemPicture(*m_Picture, info);
    m_NameText->SetText(isWeapon ? WeaponTexts::GetWeaponNameText(m_Item) : info.name);
    m_DescriptionText->SetText(info.description);
    m_CategoryText->Object().SetActive(isWeapon);    // other items have no category and no stats
    m_StatsText->Object().SetActive(isWeapon);
    if (isWeapon) {
        const auto& category = WeaponTexts::GetWeaponCategoryText(FindItem(m_Item)->Type);
        m_CategoryText->SetText(LanguageManager::Data().equipmentView.weaponType + ": " + category);
        m_StatsText->SetText(WeaponTexts::GetWeaponStatsText(m_Item));
    }
    m_NewIndicator->SetActive(EquipmentRules::IsNew(m_Item));
    UpdateButtons();
}

/// Shows the buttons that equip and upgrade the item if the player owns it, and otherwise the buttons that buy it.
void EquipmentConfirmPanel::UpdateButtons()
{
    const auto& profile = PlayerDataManager::SavedData();
    const bool isFreeForPlayer = EquipmentHelper::IsLimitedWeapon(m_Item) && profile.CanAccessLimitedFeatures();
    const bool isOwned = isFreeForPlayer || profile.HasEquipment(m_Item);
    const auto info = InfoOf(m_Item);
    const bool isSoldForCash = !info.goldOnly;    // everything is also sold for gold
    m_EquipButton->Object().SetActive(isOwned);
    m_OpenUpgradesButton->Object().SetActive(isOwned && IsWeapon(m_Item));
    m_BuyWithCashButton->Object().SetActive(!isOwned && isSoldForCash);
    m_BuyWithGoldButton->Object().SetActive(!isOwned);
    const auto& unlock = LanguageManager::Data().equipmentView.unlock;
    m_BuyWithCashButton->Caption()->SetText(FormatText("{0} ({1}$)", unlock, GroupedNumber(info.cost)));
    m_BuyWithGoldButton->Caption()->SetText(FormatText("{0} ({1}G)", unlock, GroupedNumber(info.GoldCost())));
}

void EquipmentConfirmPanel::Close() { m_Panel->SetActive(false); }
bool EquipmentConfirmPanel::IsOpen() const { return m_Panel->IsSelfActive(); }

void EquipmentConfirmPanel::Buy(Currency currency)
{
    const bool isForGold = currency == Currency::Gold;
    const auto info = InfoOf(m_Item);
    const Price price{isForGold ? info.GoldCost() : info.cost, isForGold};
    const auto give = [&](PlayerData& profile) { profile.AddEquipment(m_Item); };
    const bool isPaid = price.TryPay(TransactionType::PurchaseEquipment, give);
    if (!isPaid)
        return;
    if (IsWeapon(m_Item))
        AchievementManager::Unlock(Achievement::NewWeapon);
    UpdateButtons();    // shows the buttons to equip and upgrade the item instead of the buy buttons
    m_OnBought.Raise(m_Item);
}
}
