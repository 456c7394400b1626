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
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/progression/purchase.h"

namespace Korvane {
/// Fills the list with the abilities of the chosen mode.
void AbilityShop::GenerateAbilityGroups()
{
    Utils::RemoveAllChildren(*m_AbilityListTransform);
    const auto abilities = Ability::CreateAbilityTable(GlobalData::GameMode);
    m_ListedAbilityCount = abilities.size();
    for (const auto& ability : abilities) {
        const Row row = m_AddRow(*m_AbilityListTransform, ability);
        const AbilityType type = ability.Type;
        const int cash = GetAbilityCost(ability.Cost);    // the basic price, raised with the perk's level and tier
        const Price cashPrice = Price::FromCash(cash, false);
        const Price goldPrice = Price::FromCash(cash, true);
        row.PurchaseWithCashButton->Caption()->SetText(cashPrice.Text());
        row.PurchaseWithGoldButton->Caption()->SetText(goldPrice.Text());
        row.PurchaseWithCashButton->OnClick().Add(this, [=, this] { Buy(row, type, cashPrice); });
        row.PurchaseWithGoldButton->OnClick().Add(this, [=, this] { Buy(row, type, goldPrice); });
        row.Equipped->SetText(LanguageManager::Data().abilityView.equipped);
        ShowOwned(row, PlayerDataManager::SavedData().HasAbility(type));
    }
    m_ScrollRect->SetPosition({0, 1});    // the top
}

void AbilityShop::ShowOwned(const Row& row, bool isOwned)
{
    row.Equipped->Object().SetActive(isOwned);
    row.PurchaseWithCashButton->Object().SetActive(!isOwned);
    row.PurchaseWithGoldButton->Object().SetActive(!isOwned);
}

int AbilityShop::GetAbilityCost(int defaultCost)
{
    // Shares of the default cost that are added for each level and each tier of the perk.
    constexpr double SharePerLevel = 0.2;
    constexpr int SharePerTier = 2;
    const auto& perk = PlayerDataManager::ActivePerk();
    return static_cast<int>(defaultCost + defaultCost * perk.level * SharePerLevel + defaultCost * perk.tier * SharePerTier);
}

/// Buys the ability for the next match, if the player can pay.
void AbilityShop::Buy(const Row& row, AbilityType ability, const Price& price)
{
    const auto give = [&](PlayerData& profile) {
        // The profile keeps the paid amounts for a refund.
        const int paidCash = price.IsGold ? 0 : price.Amount;
        const int paidGold = price.IsGold ? price.Amount : 0;
        profile.GiveAbility(ability, paidCash, paidGold);
    };
    const auto ifTooExpensive = m_OffersShopView ? InsufficientFunds::OfferShop : InsufficientFunds::ShowMessage;
    const bool isPaid = price.TryPay(TransactionType::PurchaseAbility, give, ifTooExpensive);
    if (!isPaid)
        return;
    constexpr bool IsOwned = true;
    ShowOwned(row, IsOwned);
    m_OnBought.Raise();
}

/// Whether the player has bought all abilities in the list. The profile contains no other abilities, so it is enough to compare the
/// numbers.
bool AbilityShop::AreAllAbilitiesBought() const
{
    return m_ListedAbilityCount > 0 && PlayerDataManager::SavedData().abilities.size() >= m_ListedAbilityCount;
}

/// Called when the player wants to leave the list without starting the match. The answer says whether the player may leave: bought
/// abilities must be refunded first, and the player can refuse this.
AsyncResult<bool> AbilityShop::AskBeforeLeaving()
{
    const AsyncResult<bool> answer;
    if (PlayerDataManager::SavedData().abilities.empty()) {
        AudioManager::PlayCancelSound();
        constexpr bool MayLeave = true;
        answer.Give(MayLeave);
    } else {
        Start(CoRefund(answer));
    }
    return answer;
}

/// Asks whether to refund all bought abilities, and refunds them if the player agrees. `answer` gets the player's decision.
Routine AbilityShop::CoRefund(AsyncResult<bool> answer)
{
    const auto& texts = LanguageManager::Data();
    AudioManager::PlayWarningSound();
    const bool isConfirmed = co_await Dialog::Confirm({texts.abilityView.ConfirmRefund, texts.abilityView.RefundOk, texts.common.Cancel});
    AudioManager::PlayCancelSound();    // for both answers
    if (isConfirmed) {
        PlayerDataManager::SavedData().RefundAbilities();
        PlayerDataManager::Instance().Save();
    }
    answer.Give(isConfirmed);
}
}
