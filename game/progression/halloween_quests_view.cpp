#include "game/progression/halloween_quests_view.h"

#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/audio_manager.h"
#include "game/frame/dialog.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"

namespace Korvane::View {
namespace {
struct Quest {
    GameEvents::HalloweenQuestType Type;
    int RequiredSouls;
    Price Reward;
};
using enum GameEvents::HalloweenQuestType;
constexpr bool InCash = false, InGold = true;
constexpr Quest Quests[] = {{CollectSouls5, 5, {1000, InCash}},      {CollectSouls10, 10, {10, InGold}},
                            {CollectSouls25, 25, {2000, InCash}},    {CollectSouls50, 50, {20, InGold}},
                            {CollectSouls100, 100, {4000, InCash}},  {CollectSouls200, 200, {30, InGold}},
                            {CollectSouls300, 300, {8000, InCash}},  {CollectSouls400, 400, {40, InGold}},
                            {CollectSouls500, 500, {12000, InCash}}, {CollectSouls600, 600, {50, InGold}}};

GameEventData::HalloweenData& ThisHalloween() { return PlayerDataManager::SavedData().GetGameEventData(GlobalData::WorldYear()).Halloween; }
}

void HalloweenQuestsView::OnInitialized()
{
    for (const auto& quest : Quests) {
        const Row row = m_AddRow(EnumName(quest.Type), quest.RequiredSouls, quest.Reward.IsGold);
        row.TakeRewardButton->OnClick().Add(this, [this, &quest] { TakeReward(quest.Type, quest.Reward); });
        m_Rows[quest.Type] = row;
    }
}

void HalloweenQuestsView::OnLanguageChanged(const LanguageScheme& texts)
{
    for (const auto& quest : Quests) {
        const std::string& currency = quest.Reward.IsGold ? texts.common.Gold : texts.common.Cash;
        const std::string amount = GroupedNumber(quest.Reward.Amount);
        m_Rows.at(quest.Type).RewardText->SetText(FormatText("{0}: {1} {2}", texts.common.Reward, amount, currency));
    }
}

void HalloweenQuestsView::OnShow()
{
    const auto& halloween = ThisHalloween();
    const int souls = halloween.CollectedSouls;
    m_CollectedSoulsText->SetText(
        FormatText("{0}: <color=#FF4400>{1}</color>", LanguageManager::Data().HalloweenQuestsView.CollectedSouls, GroupedNumber(souls)));
    for (const auto& quest : Quests) {
        const auto& row = m_Rows.at(quest.Type);
        const bool isReached = souls >= quest.RequiredSouls;
        const bool isRewarded = halloween.IsRewardedQuest(quest.Type);
        row.ConditionText->Object().SetActive(!isReached);
        row.ConditionText->SetText(FormatText("{0} / {1}", souls, quest.RequiredSouls));
        row.TakeRewardButton->Object().SetActive(isReached && !isRewarded);
        row.TaskCompleted->SetActive(isReached && isRewarded);
    }
}

void HalloweenQuestsView::TakeReward(GameEvents::HalloweenQuestType quest, const Price& reward)
{
    const bool isFirstTime = ThisHalloween().SetQuestRewarded(quest);
    if (!isFirstTime) {
        AudioManager::PlayErrorSound();
        return;
    }
    const auto& texts = LanguageManager::Data().shopView;    // the message is the same as for money from the shop
    Dialog::Alert(FormatText(reward.IsGold ? texts.purchasedGold : texts.purchasedCash, GroupedNumber(reward.Amount)));
    reward.Credit(TransactionType::GameEventQuestReward);
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    OnShow();    // shows the quest as completed
}
}
