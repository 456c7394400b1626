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
constexpr float PageWidth = 1200, RowHeight = 104, WellSize = 78, ButtonWidth = 168;

/// The drawing before a reward: cash in piles, or a coin.
Drawing MoneyPicture(const Price& reward)
{
    constexpr int CashInBundle = 20, MostBundles = 4;
    if (reward.IsGold)
        return Drawing("icons/money/gold");
    return Drawing("icons/money/cash_" + std::to_string(std::clamp(reward.Amount / CashInBundle, 1, MostBundles)));
}

struct Line {
    SceneObject& Object;
    Ref<Label> Title, Info;
    Ref<Button> Take;
    Ref<SceneObject> Done;
};

/// A task with its picture, its reward, and what is to be done about it.
Line AddTask(SceneObject& list, const std::string& name, const std::string& takeText, const std::string& doneText)
{
    auto& line = AddArea(list, name, {Hang::AlongTop, {}, {0, RowHeight}});
    AddRowGround(line);
    auto& well = AddArea(line, "Well", {Hang::Left, {13, 0}, {WellSize, WellSize}});
    well.Add<Image>(Display, 12.0f)->m_StopsTouches = false;
    const float left = WellSize + 34, right = ButtonWidth + 40;
    const auto title = AddText(line, "Title", "", LabelSize, Light, Margins(left, 14, right, 52));
    const auto info = AddText(line, "Info", "", BodySize, Muted, Margins(left, 52, right, 12));
    info->m_SmallestSize = 17;
    const auto take = AddButton(line, name + "Button", &takeText, Look::Primary, {Hang::Right, {18, 0}, {ButtonWidth, 60}});
    auto& done = AddArea(line, "Done", {Hang::Right, {18, 0}, {ButtonWidth, 60}});
    AddImage(done, "Check", Drawing("controls/check"), {Hang::Left, {8, 0}, {36, 36}}, Good);
    AddText(done, "Text", &doneText, 24, Good, Margins(56, 0, 0, 0))->m_SmallestSize = SmallSize;
    return {line, title, info, take, done};
}

/// The accent is for what can be taken now; what was taken steps back.
void MarkTask(SceneObject& line, bool canTake, bool isTaken)
{
    const auto ground = line.Get<Image>();
    ground->m_BorderTint = canTake ? Accent : Edge;
    ground->SetTint(canTake ? Lerp(Panel, Accent, 0.06f) : Panel);
    line.Get<Area>()->SetAlpha(isTaken ? 0.6f : 1);
}

void AddDailyMissionsView(SceneObject& on)
{
    const auto view = AddView<DailyMissionsView>(on, "DailyMissionsView");
    const auto& texts = Texts.dailyMissionsView;
    const auto page = AddPage(*view, &texts.dailyMissions, PageWidth);
    page.Back->Caption()->SetText(&Texts.common.close);
    view->m_RemainTimeText = AddText(page.Head, "RemainTime", "", BodySize, Muted, Vec2{440, PageHeadHeight}, TextAlign::Right);
    auto& list = AddList(page.Controls, "Missions", page.Rest);
    view->m_ScrollRect = list.Parent()->Get<ScrollView>();
    view->m_AddRow = [&list](DailyMission mission, const Price& reward) {
        const auto line = AddTask(list, EnumName(mission), texts.take, texts.done);
        AddImage(line.Object.Child("Well"), "Money", MoneyPicture(reward), Margins(6))->m_StopsTouches = false;
        return DailyMissionsView::Row{line.Title, line.Info, line.Take, line.Done};
    };
    view->m_Mark = [](const DailyMissionsView::Row& row, DailyMissionsView::State state) {
        row.TakeRewardButton->Object().SetActive(state != DailyMissionsView::State::Rewarded);
        const auto colour = state == DailyMissionsView::State::Cleared ? Accent : Ink;
        row.TakeRewardButton->Background()->SetTint(colour);
        row.TakeRewardButton->Background()->m_BorderTint = state == DailyMissionsView::State::Cleared ? Accent : Edge;
        row.TakeRewardButton->Caption()->SetTint(state == DailyMissionsView::State::Cleared ? Ink : Muted);
        MarkTask(*row.TakeRewardButton->Object().Parent(), state == DailyMissionsView::State::Cleared,
                 state == DailyMissionsView::State::Rewarded);
    };
}

void AddHalloweenQuestsView(SceneObject& on)
{
    const auto view = AddView<HalloweenQuestsView>(on, "HalloweenQuestsView");
    const auto& texts = Texts.HalloweenQuestsView;
    const auto page = AddPage(*view, &Texts.mainView.HalloweenQuests, PageWidth);
    view->m_CollectedSoulsText = AddText(page.Head, "CollectedSouls", "", LabelSize, Light, Vec2{300, PageHeadHeight}, TextAlign::Right);
    AddText(page.Controls, "Info", &texts.QuestInfo, BodySize, Muted, {Hang::AlongTop, {0, page.Rest.Top - 8}, {0, 32}});
    auto& list = AddList(page.Controls, "Quests", Margins(0, page.Rest.Top + 40, 0, 0));
    view->m_AddRow = [&list](const std::string& name, int requiredSouls, bool isForGold) {
        const auto line = AddTask(list, name, texts.TakeReward, texts.Completed);
        auto& well = line.Object.Child("Well");
        AddImage(well, "Soul", Drawing("props/soul"), Margins(10, 6, 10, 22))->m_StopsTouches = false;
        AddText(well, "Souls", std::to_string(requiredSouls), SmallSize, Light, {Hang::AlongBottom, {0, 2}, {0, 22}}, TextAlign::Center);
        line.Title->SetTint(isForGold ? Gold : Cash);
        line.Info->Object().SetActive(false);
        line.Title->Get<Area>()->SetSpot(Margins(WellSize + 34, 8, ButtonWidth + 40, 8));
        const Spot atRight{Hang::Right, {18, 0}, {ButtonWidth, 60}};
        const auto condition = AddText(line.Object, "Condition", "", 24, Muted, atRight, TextAlign::Center);
        return HalloweenQuestsView::Row{line.Title, condition, line.Take, line.Done};
    };
}

void AddDailyRewardView(SceneObject& on)
{
    const auto view = AddView<DailyRewardView>(on, "DailyRewardView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 1080);
    AddText(panel, "Title", &Texts.dailyReward.dailyReward, TitleSize);
    auto& days = AddGrid(panel, "Days", {0, 140}, {12, 12}, 6);
    AddButton(panel, "ClaimButton", &Texts.dailyReward.claim, Look::Primary)->OnClick().Add(view.Get(), &ViewBase::Escape);

    view->m_AddDay = [&days](int number, const DailyReward& reward, DailyRewardView::Day state) {
        if (number == 1)
            Utils::RemoveAllChildren(days);
        const bool isGold = reward.RewardType == DailyRewardType::Gold;
        const Color tint = isGold ? Gold : Cash;
        const bool isToday = state == DailyRewardView::Day::Today;
        auto& day = AddArea(days, "Day", Vec2{});
        day.Get<Area>()->SetAlpha(state == DailyRewardView::Day::Passed ? 0.35f : 1);
        const auto ground = day.Add<Image>(isToday ? Lerp(Display, tint, 0.18f) : Display, Corner);
        ground->m_BorderTint = isToday ? tint : Edge;
        ground->m_BorderWidth = isToday ? 3 : 2;
        const auto centred = [&](const char* name, std::string value, float size, Color colour, Spot spot) {
            AddText(day, name, std::move(value), size, colour, spot, TextAlign::Center);
        };
        centred("DayText", FormatText(Texts.dailyReward.day, number), SmallSize, Muted, {Hang::AlongTop, {0, 10}, {0, 26}});
        AddImage(day, "Money", MoneyPicture({reward.Amount, isGold}), {Hang::Top, {0, 38}, {52, 52}});
        centred("Amount", std::to_string(reward.Amount) + (isGold ? " G" : " $"), LabelSize, tint, {Hang::AlongBottom, {0, 10}, {0, 34}});
        if (state == DailyRewardView::Day::Passed)
            AddImage(day, "Done", Drawing("controls/check"), {Hang::TopRight, {10, 10}, {26, 26}}, Good);
    };
}

void AddShareView(SceneObject& on)
{
    const auto view = AddView<ShareView>(on, "ShareView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 720);
    AddText(panel, "Title", &Texts.shareView.shareTitle, TitleSize);
    AddText(panel, "Info", &Texts.shareView.shareInfo, BodySize, Muted);
    auto& sites = AddRow(panel, "Sites", 88);
    view->m_ShareFacebookButton = AddButton(sites, "ShareFacebookButton", "Facebook");
    view->m_ShareTwitterButton = AddButton(sites, "ShareTwitterButton", "Twitter");
    AddButton(panel, "ShareExitButton", &Texts.common.close, Look::Quiet)->OnClick().Add(view.Get(), &ViewBase::Escape);
}

void AddRewardCodeView(SceneObject& on)
{
    const auto view = AddView<RewardCodeView>(on, "RewardCodeView");
    auto& panel = AddPopupPanel(*view->m_ViewObject, 720);
    AddText(panel, "Title", &Texts.rewardCodeView.enterTheCode, TitleSize);
    view->m_CodeInputField = AddField(panel, "CodeField", &Texts.rewardCodeView.enterTheCodePlaceholder);
    view->m_OutputText = AddText(panel, "Output", "", BodySize, Light, {Hang::AlongTop, {}, {0, 60}});
    auto& buttons = AddRow(panel, "Buttons");
    view->m_ExitButton = AddButton(buttons, "CodeExitButton", &Texts.common.close, Look::Quiet);
    view->m_SubmitButton = AddButton(buttons, "CodeSubmitButton", &Texts.common.confirm, Look::Primary);
}
}

void AddRewardPages(SceneObject& on)
{
    AddDailyMissionsView(on);
    AddHalloweenQuestsView(on);
}

void AddRewardPopups(SceneObject& on)
{
    AddDailyRewardView(on);
    AddShareView(on);
    AddRewardCodeView(on);
}
}
