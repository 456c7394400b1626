#include "game/menus/ability_shop.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/progression/purchase.h"

namespace Korvane {
void AbilityShop::GenerateAbilityGroups()
{
    Utils::RemoveAllChildren(*m_AbilityListTransform);
    const auto abilities = Ability::CreateAbilityTable(GlobalData::GameMode);
    m_Offered = abilities.size();
    for (const auto& ability : abilities) {
        const Row row = m_AddRow(*m_AbilityListTransform, ability);
        const int cash = GetAbilityCost(ability.Cost), gold = GameSettings::GetCashToGold(cash, 1);
        row.PurchaseWithCashButton->Caption()->SetText(GroupedNumber(cash) + "$");
        row.PurchaseWithGoldButton->Caption()->SetText(GroupedNumber(gold) + "G");
        row.PurchaseWithCashButton->OnClick().Add(this, [=, this, type = ability.Type] { Buy(row, type, {cash, false}); });
        row.PurchaseWithGoldButton->OnClick().Add(this, [=, this, type = ability.Type] { Buy(row, type, {gold, true}); });
        row.Equipped->SetText(LanguageManager::Data().abilityView.equipped);
        ShowOwned(row, PlayerDataManager::SavedData().HasAbility(ability.Type));
    }
    m_ScrollRect->SetPosition({0, 1});
}

void AbilityShop::ShowOwned(const Row& row, bool isOwned)
{
    row.Equipped->Object().SetActive(isOwned);
    row.PurchaseWithCashButton->Object().SetActive(!isOwned);
    row.PurchaseWithGoldButton->Object().SetActive(!isOwned);
}

int AbilityShop::GetAbilityCost(int defaultCost)
{
    constexpr double LevelShare = 0.2;
    constexpr int TierFactor = 2;
    const auto& perk = PlayerDataManager::ActivePerk();
    return static_cast<int>(defaultCost + defaultCost * perk.level * LevelShare + defaultCost * perk.tier * TierFactor);
}

void AbilityShop::Buy(const Row& row, AbilityType ability, const Price& price)
{
    if (!price.Pay(TransactionType::PurchaseAbility, m_LeadsToShop ? IfShort::OfferShop : IfShort::Tell))
        return;
    PlayerDataManager::SavedData().GiveAbility(ability, price.IsGold ? 0 : price.Amount, price.IsGold ? price.Amount : 0);
    PlayerDataManager::Instance().Save();
    ShowOwned(row, true);
    m_OnBought.Raise();
}

bool AbilityShop::IsEverythingBought() const { return m_Offered > 0 && PlayerDataManager::SavedData().abilities.size() >= m_Offered; }

Answer<bool> AbilityShop::Refund()
{
    const Answer<bool> answer;
    if (PlayerDataManager::SavedData().abilities.empty()) {
        AudioManager::PlayCancelSound();
        answer.Give(true);
    } else {
        Start(CoRefund(answer));
    }
    return answer;
}

Routine AbilityShop::CoRefund(Answer<bool> answer)
{
    const auto& texts = LanguageManager::Data();
    AudioManager::PlayErrorSound();
    const bool isWanted = co_await Dialog::Confirm({texts.abilityView.ConfirmRefund, texts.abilityView.RefundOk, texts.common.Cancel});
    AudioManager::PlayCancelSound();
    if (isWanted) {
        PlayerDataManager::SavedData().RefundAbilities();
        PlayerDataManager::Instance().Save();
    }
    answer.Give(isWanted);
}
}
