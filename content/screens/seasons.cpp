#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/key_navigation.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/menus/season_announcement_view.h"
#include "game/menus/seasonal_events.h"

namespace Korvane {
using namespace Style;

static const auto& Texts = LanguageManager::Data();

namespace {
/// Adds the panel with the number of gifts that the player has found at Christmas, and a button that opens one.
void AddCollectedGifts(SceneObject& parent, SeasonalEvents& events)
{
    auto& gifts = AddArea(parent, "CollectedGifts", {Anchor::Bottom, {0, 12}, {680, 104}});
    constexpr float cornerRadius = 18;
    const auto background = gifts.Add<Image>(Color::Hex(0x14294a), cornerRadius);
    background->m_BorderTint = Color::Hex(0x9cc4f0, 0.55f);
    background->m_BorderWidth = 2;
    events.m_CollectedGifts.ContainerAnimator = gifts.Add<Animator>("banner");
    AddImage(gifts, "Gift", Drawing("props/gift"), {Anchor::Left, {20, 0}, {76, 76}});
    events.m_CollectedGifts.FoundText = AddText(gifts, "Found", "", LabelSize, LightColor, Margins(116, 14, 230, 50));
    AddText(gifts, "OpenHint", &Texts.mainView.EventChristmasOpenFoundGifts, SmallSize, MutedColor, Margins(116, 52, 230, 10));
    events.m_CollectedGifts.OpenButton = AddButton(gifts, "OpenGiftButton", "", Look::Plain, {Anchor::Right, {20, 0}, {204, 64}});
    events.m_CollectedGifts.OpenButton->Background()->SetTint(LightColor);    // bright, but not `AccentColor`, which marks the play button
    events.m_CollectedGifts.OpenButton->Caption()->SetTint(DarkColor);
}

/// Adds the panel that shows the reward of the gift.
void AddRewardDisplay(SceneObject& parent, SeasonalEvents& events)
{
    auto& reward = AddPanel(parent, "RewardDisplay", {Anchor::Middle, {0, 100}, {480, ContentHeight}});
    reward.Get<Image>()->m_BorderTint = AccentColor;
    events.m_RewardDisplay.ContainerAnimator = reward.Add<Animator>("banner");
    AddText(reward, "Title", &Texts.mainView.EventRewardTitle, LabelSize, MutedColor, TextAlign::Center);
    events.m_RewardDisplay.CashText = AddText(reward, "Cash", "", TitleSize, CashColor, TextAlign::Center);
    events.m_RewardDisplay.GoldText = AddText(reward, "Gold", "", TitleSize, GoldColor, TextAlign::Center);
    events.m_RewardDisplay.CloseButton = AddButton(reward, "RewardCloseButton", &Texts.common.close, Look::Quiet);
    events.m_RewardDisplay.CloseButton->Object().Add<DefaultControl>();
}
}

Ref<SeasonalEvents> AddSeasonalEvents(SceneObject& parent)
{
    const auto events = parent.Add<SeasonalEvents>();
    AddCollectedGifts(parent, *events);
    AddRewardDisplay(parent, *events);
    return events;
}

void AddSeasonAnnouncement(SceneObject& parent)
{
    const auto view = AddView<View::SeasonAnnouncementView>(parent, "SeasonAnnouncementView");
    constexpr float width = 700;
    auto& panel = AddPopupPanel(*view->m_ViewObject, width);
    // At the right, so that the decorated scene stays visible.
    panel.Get<Area>()->SetPlacement({Anchor::Right, {PageMargin, 0}, {width, ContentHeight}});
    view->m_ViewObject->Get<Image>()->SetTint(DarkColor.WithAlpha(0.4f));
    view->m_TitleText = AddText(panel, "Title", "", 48);
    view->m_DateText = AddText(panel, "Date", "", BodySize, MutedColor);
    view->m_BonusEXPTitleText = AddText(panel, "Bonus", "", TitleSize, EXPColor);
    for (auto& text : view->m_InfoTexts)
        text = AddText(panel, "Info", "", 24);
    view->m_CloseButton = AddButton(panel, "SeasonCloseButton", "", Look::Primary, FullWidth(80));
}
}
