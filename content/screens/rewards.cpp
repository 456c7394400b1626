#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/core/enum_name.h"
#include "engine/core/text_format.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/menus/daily_reward_view.h"
#include "game/progression/daily_missions_view.h"
#include "game/progression/halloween_quests_view.h"
#include "game/progression/reward_code_view.h"
#include "game/progression/share_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float PageWidth = 1200, RowHeight = 104, PictureSize = 78, ButtonWidth = 168;
constexpr float SpaceForPicture = PictureSize + 34, SpaceForButton = ButtonWidth + 40;    // to the left and to the right of a task's texts
const AreaPlacement ButtonPlacement{Anchor::Right, {18, 0}, {ButtonWidth, 60}};           // in the row of a task

/// Returns the picture of a reward: a gold coin, or one to four bundles of cash.
Drawing MoneyPicture(const Price& reward)
{
    constexpr int CashInBundle = 20, MaxBundles = 4;
    if (reward.IsGold)
        return Drawing("icons/money/gold");
    const int bundles = std::clamp(reward.Amount / CashInBundle, 1, MaxBundles);
    return Drawing("icons/money/cash_" + std::to_string(bundles));
}

/// A row of a list with tasks: a daily mission or a Halloween quest.
struct TaskRow {
    SceneObject& Object;
    SceneObject& Picture;    // empty; the caller adds the picture
    Ref<Label> Title, Info;
    Ref<Button> TakeButton;    // gives the player the reward
    Ref<SceneObject> Done;     // replaces the button when the player has taken the reward
};

/// Adds the row of a task that gives a reward. `takeText` is the caption of the button that gives it. `doneText` replaces this button when
/// the player has taken the reward.
TaskRow AddTask(SceneObject& list, const std::string& name, ControlText takeText, ControlText doneText)
{
    auto& row = AddArea(list, name, FullWidth(RowHeight));
    AddRowBackground(row);
    auto& picture = AddArea(row, "Well", {Anchor::Left, {13, 0}, {PictureSize, PictureSize}});
    constexpr float cornerRadius = 12;
    picture.Add<Image>(PictureColor, cornerRadius)->m_StopsTouches = false;
    const auto title = AddText(row, "Title", "", LabelSize, LightColor, Margins(SpaceForPicture, 14, SpaceForButton, 52));
    const auto info = AddText(row, "Info", "", BodySize, MutedColor, Margins(SpaceForPicture, 52, SpaceForButton, 12));
    info->m_MinSize = MinTextSize;
    const auto takeButton = AddButton(row, name + "Button", std::move(takeText), Look::Primary, ButtonPlacement);
    auto& done = AddArea(row, "Done", ButtonPlacement);
    AddImage(done, "Check", Drawing("controls/check"), {Anchor::Left, {8, 0}, {36, 36}}, GoodColor);
    AddText(done, "Text", std::move(doneText), 24, GoodColor, Margins(56, 0, 0, 0))->m_MinSize = SmallSize;
    return {.Object = row, .Picture = picture, .Title = title, .Info = info, .TakeButton = takeButton, .Done = done};
}

/// Highlights a task whose reward the player can take now, and dims one whose reward is taken.
void ShowMissionState(const DailyMissionsView::Row& row, DailyMissionsView::State state)
{
    using enum DailyMissionsView::State;
    const bool canTake = state == Cleared;    // done, but the player hasn't taken the reward yet
    const auto& button = *row.TakeRewardButton;
    button.Object().SetActive(state != Rewarded);
    button.Background()->SetTint(canTake ? AccentColor : DarkColor);
    button.Background()->m_BorderTint = canTake ? AccentColor : BorderColor;
    button.Caption()->SetTint(canTake ? DarkColor : MutedColor);

    const auto& rowObject = *button.Object().Parent();
    const auto background = rowObject.Get<Image>();
    background->m_BorderTint = canTake ? AccentColor : BorderColor;
    background->SetTint(canTake ? Lerp(PanelColor, AccentColor, 0.06f) : PanelColor);
    rowObject.Get<Area>()->SetAlpha(state == Rewarded ? 0.6f : 1);
}

/// Adds the page that lists the daily missions and gives their rewards.
void AddDailyMissionsView(SceneObject& parent)
{
    const auto view = AddView<DailyMissionsView>(parent, "DailyMissionsView");
    const auto& texts = Texts.dailyMissionsView;
    const auto page = AddPage(*view, &texts.dailyMissions, PageWidth);
    page.Back->Caption()->SetText(&Texts.common.close);
    view->m_RemainTimeText = AddText(page.Header, "RemainTime", "", BodySize, MutedColor, Vec2{440, PageHeaderHeight}, TextAlign::Right);
    auto& list = AddList(page.Controls, "Missions", page.BelowHeader);
    view->m_ScrollRect = ScrollViewOf(list);
    view->m_AddRow = [&list](DailyMission mission, const Price& reward) {
        const auto task = AddTask(list, EnumName(mission), &texts.take, &texts.done);
        AddIcon(task.Picture, "Money", MoneyPicture(reward), Margins(6));
        return DailyMissionsView::Row{task.Title, task.Info, task.TakeButton, task.Done};
    };
    view->m_ShowState = ShowMissionState;
}

/// Adds the row of a Halloween quest, which gives a reward for this number of souls.
HalloweenQuestsView::Row AddQuest(SceneObject& list, const std::string& name, int requiredSouls, bool isRewardGold)
{
    const auto& texts = Texts.HalloweenQuestsView;
    const auto task = AddTask(list, name, &texts.TakeReward, &texts.Completed);
    AddIcon(task.Picture, "Soul", Drawing("props/soul"), Margins(10, 6, 10, 22));
    const AreaPlacement belowSoul{Anchor::AlongBottom, {0, 2}, {Stretched, 22}};
    AddText(task.Picture, "Souls", std::to_string(requiredSouls), SmallSize, LightColor, belowSoul, TextAlign::Center);
    task.Title->SetTint(isRewardGold ? GoldColor : CashColor);
    task.Info->Object().SetActive(false);    // a quest has only a title, which gets the whole height
    task.Title->Get<Area>()->SetPlacement(Margins(SpaceForPicture, 8, SpaceForButton, 8));
    // Shows for example "3 / 10". Replaces the button until the player has collected enough souls.
    const auto condition = AddText(task.Object, "Condition", "", 24, MutedColor, ButtonPlacement, TextAlign::Center);
    return {task.Title, condition, task.TakeButton, task.Done};
}

/// Adds the page that gives rewards for the souls that the player has collected at Halloween.
void AddHalloweenQuestsView(SceneObject& parent)
{
    const auto view = AddView<HalloweenQuestsView>(parent, "HalloweenQuestsView");
    const auto page = AddPage(*view, &Texts.mainView.HalloweenQuests, PageWidth);
    view->m_CollectedSoulsText =
        AddText(page.Header, "CollectedSouls", "", LabelSize, LightColor, Vec2{300, PageHeaderHeight}, TextAlign::Right);
    AddText(page.Controls, "Info", &Texts.HalloweenQuestsView.QuestInfo, BodySize, MutedColor,
            {Anchor::AlongTop, {0, page.BelowHeader.Top - 8}, {Stretched, 32}});
    auto& list = AddList(page.Controls, "Quests", Margins(0, page.BelowHeader.Top + 40, 0, 0));
    view->m_AddRow = [&list](const std::string& name, int requiredSouls, bool isRewardGold) {
        return AddQuest(list, name, requiredSouls, isRewardGold);
    };
}

void AddDay(SceneObject& calendar, int number, const DailyReward& reward, DailyRewardView::DayState state)
{
    const bool isGold = reward.RewardType == DailyRewardType::Gold;
    const Color tint = isGold ? GoldColor : CashColor;
    const bool isToday = state == DailyRewardView::DayState::Today;
    const bool isPassed = state == DailyRewardView::DayState::Passed;
    auto& day = AddArea(calendar, "Day", AutoSize);
    day.Get<Area>()->SetAlpha(isPassed ? 0.35f : 1);
    const auto background = day.Add<Image>(isToday ? Lerp(PictureColor, tint, 0.18f) : PictureColor, CornerRadius);
    background->m_BorderTint = isToday ? tint : BorderColor;
    background->m_BorderWidth = isToday ? 3 : 2;

    const AreaPlacement top{Anchor::AlongTop, {0, 10}, {Stretched, 26}}, bottom{Anchor::AlongBottom, {0, 10}, {Stretched, 34}};
    AddText(day, "DayText", FormatText(Texts.dailyReward.day, number), SmallSize, MutedColor, top, TextAlign::Center);
    AddImage(day, "Money", MoneyPicture({reward.Amount, isGold}), {Anchor::Top, {0, 38}, {52, 52}});
    const std::string amount = std::to_string(reward.Amount) + (isGold ? " G" : " $");
    AddText(day, "Amount", amount, LabelSize, tint, bottom, TextAlign::Center);
    if (isPassed)
        AddImage(day, "Done", Drawing("controls/check"), {Anchor::TopRight, {10, 10}, {26, 26}}, GoodColor);
}

/// Adds the popup with the calendar of the daily rewards.
void AddDailyRewardView(SceneObject& parent)
{
    const auto view = AddView<DailyRewardView>(parent, "DailyRewardView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 1080);
    AddText(panel, "Title", &Texts.dailyReward.dailyReward, TitleSize);
    constexpr int DaysPerRow = 6;
    auto& days = AddGrid(panel, "Days", {EqualColumnWidth, 140}, {12, 12}, DaysPerRow);
    const auto claimButton = AddButton(panel, "ClaimButton", &Texts.dailyReward.claim, Look::Primary);
    claimButton->OnClick().Add(view.Get(), &ViewBase::Escape);    // only closes the popup: the player has already got the reward

    view->m_RemoveOldDays = [&days] { Utils::RemoveAllChildren(days); };
    view->m_AddDay = [&days](int number, const DailyReward& reward, DailyRewardView::DayState state) {
        AddDay(days, number, reward, state);
    };
}

/// Adds the popup with buttons that open social media, where the player can share a text about the game.
void AddShareView(SceneObject& parent)
{
    const auto view = AddView<ShareView>(parent, "ShareView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 720);
    AddText(panel, "Title", &Texts.shareView.shareTitle, TitleSize);
    AddText(panel, "Info", &Texts.shareView.shareInfo, BodySize, MutedColor);
    auto& sites = AddRow(panel, "Sites", 88);
    view->m_ShareFacebookButton = AddButton(sites, "ShareFacebookButton", "Facebook");
    view->m_ShareTwitterButton = AddButton(sites, "ShareTwitterButton", "Twitter");
    const auto exitButton = AddButton(panel, "ShareExitButton", &Texts.common.close, Look::Quiet);
    exitButton->OnClick().Add(view.Get(), &ViewBase::Escape);
}

/// Adds the popup in which the player enters a code for a reward. `Output` shows the result.
void AddRewardCodeView(SceneObject& parent)
{
    const auto view = AddView<RewardCodeView>(parent, "RewardCodeView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 720);
    AddText(panel, "Title", &Texts.rewardCodeView.enterTheCode, TitleSize);
    view->m_CodeInputField = AddField(panel, "CodeField", &Texts.rewardCodeView.enterTheCodePlaceholder);
    view->m_OutputText = AddText(panel, "Output", "", BodySize, LightColor, FullWidth(60));
    auto& buttons = AddRow(panel, "Buttons");
    view->m_ExitButton = AddButton(buttons, "CodeExitButton", &Texts.common.close, Look::Quiet);
    view->m_SubmitButton = AddButton(buttons, "CodeSubmitButton", &Texts.common.confirm, Look::Primary);
}
}

void AddRewardPages(SceneObject& parent)
{
    AddDailyMissionsView(parent);
    AddHalloweenQuestsView(parent);
}

void AddRewardPopups(SceneObject& parent)
{
    AddDailyRewardView(parent);
    AddShareView(parent);
    AddRewardCodeView(parent);
}
}
