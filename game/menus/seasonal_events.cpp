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
#include "game/menus/main_view.h"
#include "game/menus/season.h"
#include "game/menus/season_announcement_view.h"
#include "game/menus/top_bar_view.h"
#include "game/menus/view_manager.h"
#include "game/progression/purchase.h"

namespace Korvane {
namespace {
struct Gift {
    int Weight;    // proportional to the gift's chance
    Price Content;
};
constexpr Price Cash(int amount) { return {.Amount = amount, .IsGold = false}; }
constexpr Price Gold(int amount) { return {.Amount = amount, .IsGold = true}; }
constexpr Gift Gifts[] = {{20, Cash(1000)}, {15, Cash(2000)}, {12, Cash(3000)}, {10, Cash(4000)}, {10, Cash(5000)},
                          {10, Gold(1)},    {10, Gold(2)},    {5, Gold(3)},     {5, Gold(4)},     {3, Gold(5)}};

/// The number of gifts that the player has collected this year and not yet opened.
int& CollectedGifts() { return PlayerDataManager::SavedData().GetGameEventData(GlobalData::WorldYear()).Christmas.CollectedGifts; }

void SetVisible(const SeasonalEvents::Scenery& scenery, bool isVisible)
{
    for (const auto& object : scenery)
        object->SetActive(isVisible);
}

void ShowAnimated(Animator& animator)
{
    animator.Object().SetActive(true);
    animator.CrossFade("Show", Animator::WithinOneFrame);
}
}

/// Connects the buttons and hides everything that belongs to a season. `CheckEvents` shows the current season as soon as the world date is
/// known.
void SeasonalEvents::Initialize()
{
    for (const auto& [type, scenery] : m_Sceneries)
        SetVisible(scenery, false);
    m_EventHalloweenQuestsButton->Object().SetActive(false);
    m_CollectedGifts.ContainerAnimator->Object().SetActive(false);
    m_RewardDisplay.ContainerAnimator->Object().SetActive(false);
    m_RewardDisplay.CloseButton->OnClick().Add(this, [this] { HideEventRewardDisplay(); });
    m_CollectedGifts.OpenButton->OnClick().Add(this, &SeasonalEvents::OpenCollectedGift);
    View::ViewManager::Find<View::SeasonAnnouncementView>().OnClosed().Add(this, [this] {
        s_HasSeenAnnouncement = true;
        AudioManager::PlayClickSound();
        GiveEventReward();
    });
    GlobalData::OnWorldDateLoaded().Add(this, &SeasonalEvents::CheckEvents);
}

void SeasonalEvents::UpdateTexts()
{
    if (m_CollectedGifts.ContainerAnimator->Object().IsSelfActive())
        UpdateCollectedGifts();
}

/// Called when the world date is known. During a season, decorates the menu and announces the season.
void SeasonalEvents::CheckEvents()
{
    GlobalData::OnWorldDateLoaded().Remove(this, &SeasonalEvents::CheckEvents);    // the first date is enough
    m_Season = Season::Current();
    if (!m_Season)
        return;
    const Sound music(m_Season->Music);
    if (AudioManager::Instance().MusicChannel().Clip() != music)    // otherwise it would start again
        AudioManager::PlayMusic(music);
    if (!s_HasSeenAnnouncement)
        View::ViewManager::QueuePopup(View::ViewManager::Find<View::SeasonAnnouncementView>());
    SetVisible(m_EverydayScenery, false);
    SetVisible(m_Sceneries.at(m_Season->Type), true);
    View::TopBarView::ShowSeason(m_Season->Type, m_Season->TopBarColor);
    m_EventHalloweenQuestsButton->Object().SetActive(m_Season->Type == GameEventType::Halloween);
    OfferCollectedGifts();
}

/// Gives the season's gift if it is still due. Then offers the gifts that the player has collected and not yet opened, which is only
/// possible at Christmas.
void SeasonalEvents::OfferCollectedGifts()
{
    m_RewardDisplay.ContainerAnimator->Object().SetActive(false);    // may still be open from the last visit to the menu
    GiveEventReward();                                               // if the announcement was closed on another screen
    const bool isChristmas = m_Season && m_Season->Type == GameEventType::Christmas;
    if (!isChristmas || CollectedGifts() < 1)
        return;
    ShowAnimated(*m_CollectedGifts.ContainerAnimator);
    UpdateCollectedGifts();
}

// The rewards of the seasons.

/// Gives the season's gift, once a year, after the player has closed the announcement. If another screen is open then, because the date
/// came late, the gift waits for the main menu, which shows it.
void SeasonalEvents::GiveEventReward()
{
    if (!m_Season || !s_HasSeenAnnouncement || !View::ViewManager::Find<View::MainView>().IsShown())
        return;
    auto& profile = PlayerDataManager::SavedData();
    const int year = GlobalData::WorldYear();
    if (profile.HasReceivedEventReward(m_Season->Type, year))
        return;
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
    ShowAnimated(*m_RewardDisplay.ContainerAnimator);
}

/// Closes the display of a reward. Returns false if it wasn't visible.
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
    m_CollectedGifts.OpenButton->Caption()->SetText(FormatText("{0} ({1})", texts.common.Open, FormatText(texts.common.Left, count)));
}

/// Opens one of the collected gifts. The player gets a random amount of either cash or gold.
void SeasonalEvents::OpenCollectedGift()
{
    auto& container = m_CollectedGifts.ContainerAnimator->Object();
    int& giftsLeft = CollectedGifts();
    if (giftsLeft < 1) {
        AudioManager::PlayErrorSound();
        container.SetActive(false);
        return;
    }
    const Price content = PickByWeight(Gifts, &Gift::Weight).Content;
    const int cash = content.IsGold ? 0 : content.Amount;
    const int gold = content.IsGold ? content.Amount : 0;
    ShowEventRewardDisplay(cash, gold);
    // Account books of older versions list the gold of these gifts as the reward of a match, and their cash as the reward of an event.
    // New rows do the same.
    const auto cause = content.IsGold ? TransactionType::GameClearReward : TransactionType::GameEventReward;
    content.Credit(cause);
    --giftsLeft;
    PlayerDataManager::Instance().Save();
    AudioManager::PlayPurchasedSound();
    if (giftsLeft > 0)
        UpdateCollectedGifts();
    else
        container.SetActive(false);
}
}
