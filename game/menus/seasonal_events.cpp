#include "game/menus/seasonal_events.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "engine/motion/animator.h"
#include "game/frame/audio_manager.h"
#include "game/frame/chance.h"
#include "game/frame/global_data.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/number_text.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/season.h"
#include "game/menus/season_announcement_view.h"
#include "game/menus/top_bar_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/purchase.h"

namespace Korvane {
namespace {
struct Gift {
    int Weight;
    Price Content;
};
constexpr Gift Gifts[] = {{20, {1000, false}}, {15, {2000, false}}, {12, {3000, false}}, {10, {4000, false}}, {10, {5000, false}},
                          {10, {1, true}},     {10, {2, true}},     {5, {3, true}},      {5, {4, true}},      {3, {5, true}}};

int& CollectedGifts() { return PlayerDataManager::SavedData().GetGameEventData(GlobalData::WorldYear()).Christmas.CollectedGifts; }

void Show(const SeasonalEvents::Scenery& scenery, bool isShown)
{
    for (const auto& object : scenery)
        object->SetActive(isShown);
}

void ShowNow(Animator& animator)
{
    constexpr float FadeSeconds = 0.01f;
    animator.Object().SetActive(true);
    animator.CrossFade("Show", FadeSeconds);
}
}

void SeasonalEvents::Initialize()
{
    for (const auto& [type, scenery] : m_Sceneries)
        Show(scenery, false);
    m_EventHalloweenQuestsButton->Object().SetActive(false);
    m_CollectedGifts.ContainerAnimator->Object().SetActive(false);
    m_RewardDisplay.ContainerAnimator->Object().SetActive(false);
    m_RewardDisplay.CloseButton->OnClick().Add(this, [this] { HideEventRewardDisplay(); });
    m_CollectedGifts.OpenButton->OnClick().Add(this, &SeasonalEvents::OpenCollectedGift);
    View::ViewManager::Find<View::SeasonAnnouncementView>().OnClosed().Add(this, &SeasonalEvents::GiveEventReward);
    GlobalData::OnWorldDateLoaded().Add(this, &SeasonalEvents::CheckEvents);
}

void SeasonalEvents::UpdateTexts()
{
    if (m_CollectedGifts.ContainerAnimator->Object().IsSelfActive())
        UpdateCollectedGifts();
}

void SeasonalEvents::CheckEvents()
{
    GlobalData::OnWorldDateLoaded().Remove(this, &SeasonalEvents::CheckEvents);
    m_Season = Season::Current();
    if (!m_Season)
        return;
    const Sound music(m_Season->Music);
    if (AudioManager::Instance().MusicChannel().Clip() != music)
        AudioManager::PlayMusic(music);
    if (!s_Noticed)
        View::ViewManager::DisplayInTurn(View::ViewManager::Find<View::SeasonAnnouncementView>());
    Show(m_EverydayScenery, false);
    Show(m_Sceneries.at(m_Season->Type), true);
    View::TopBarView::Dress(m_Season->Type, m_Season->TopBarColor);
    m_EventHalloweenQuestsButton->Object().SetActive(m_Season->Type == GameEventType::Halloween);
    Refresh();
}

void SeasonalEvents::Refresh()
{
    m_RewardDisplay.ContainerAnimator->Object().SetActive(false);
    if (!m_Season || m_Season->Type != GameEventType::Christmas || CollectedGifts() < 1)
        return;
    ShowNow(*m_CollectedGifts.ContainerAnimator);
    UpdateCollectedGifts();
}

// Rewards.

void SeasonalEvents::GiveEventReward()
{
    s_Noticed = true;    // only now: a new player leaves for the tutorial before its turn has come
    auto& profile = PlayerDataManager::SavedData();
    const int year = GlobalData::WorldYear();
    if (profile.HasReceivedEventReward(m_Season->Type, year)) {
        AudioManager::PlayClickSound();
        return;
    }
    const auto& reward = m_Season->Event.Reward;
    ShowEventRewardDisplay(reward.Cash, reward.Gold);
    profile.AddCash(TransactionType::GameEventReward, reward.Cash);
    profile.AddGold(TransactionType::GameEventReward, reward.Gold);
    profile.AddReceivedEventReward(m_Season->Type, year);
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
}

void SeasonalEvents::ShowEventRewardDisplay(int cashReward, int goldReward)
{
    const auto& texts = LanguageManager::Data().common;
    m_RewardDisplay.CashText->Object().SetActive(cashReward > 0);
    m_RewardDisplay.CashText->SetText(FormatText("{0}: {1} $", texts.Cash, GroupedNumber(cashReward)));
    m_RewardDisplay.GoldText->Object().SetActive(goldReward > 0);
    m_RewardDisplay.GoldText->SetText(FormatText("{0}: {1} G", texts.Gold, GroupedNumber(goldReward)));
    ShowNow(*m_RewardDisplay.ContainerAnimator);
}

bool SeasonalEvents::HideEventRewardDisplay()
{
    auto& display = m_RewardDisplay.ContainerAnimator->Object();
    if (!display.IsSelfActive())
        return false;
    AudioManager::PlayClickSound();
    display.SetActive(false);
    return true;
}

void SeasonalEvents::UpdateCollectedGifts()
{
    const auto& texts = LanguageManager::Data();
    const int count = CollectedGifts();
    m_CollectedGifts.FoundText->SetText(FormatText(texts.mainView.EventChristmasFoundGifts, count));
    m_CollectedGifts.OpenButton->Caption()->SetText(FormatText("{0} ({1} {2})", texts.common.Open, count, texts.common.Left));
}

void SeasonalEvents::OpenCollectedGift()
{
    auto& container = m_CollectedGifts.ContainerAnimator->Object();
    if (CollectedGifts() < 1) {
        AudioManager::PlayErrorSound();
        container.SetActive(false);
        return;
    }
    const Price content = PickByWeight(Gifts, &Gift::Weight).Content;
    ShowEventRewardDisplay(content.IsGold ? 0 : content.Amount, content.IsGold ? content.Amount : 0);
    content.Credit(content.IsGold ? TransactionType::GameClearReward : TransactionType::GameEventReward);
    --CollectedGifts();
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    if (CollectedGifts() > 0)
        UpdateCollectedGifts();
    else
        container.SetActive(false);
}
}
