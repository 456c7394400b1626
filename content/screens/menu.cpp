#include "content/screens/menu.h"

#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/list_layout.h"
#include "engine/motion/animator.h"
#include "game/frame/language_manager.h"
#include "game/frame/languages.h"
#include "game/menus/debug_unlock.h"
#include "game/menus/language_select_view.h"
#include "game/menus/top_bar_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr Color ChosenLanguageTint = Color::Hex(0xECFF70);

/// While it is shown, the other screens aren't: only the place behind them.
class HidesOthers : public Component {
public:
    explicit HidesOthers(Ref<Area> others) : m_Others(std::move(others)) {}

private:
    void OnEnable() override { m_Others->SetAlpha(0); }
    void OnDisable() override
    {
        if (m_Others)
            m_Others->SetAlpha(1);
    }

    Ref<Area> m_Others;
};

/// As wide as what it says.
Ref<Label> AddWord(SceneObject& on, const char* name, float size, Color tint)
{
    const auto word = AddText(on, name, "", size, tint, Vec2{});
    word->Get<Area>()->SetFit(Fit::Both);
    return word;
}

Ref<Button> AddIconButton(SceneObject& on, const char* name, const char* icon)
{
    const auto button = AddButton(on, name, "", Look::Quiet, Vec2{56, 52});
    AddImage(button->Object(), "Icon", Drawing(icon), Vec2{28, 28}, Light);
    return button;
}
}

Ref<TopBarView> AddTopBar(SceneObject& on)
{
    const auto view = AddView<TopBarView>(on, "TopBarView");
    auto& bar = view->m_ViewObject->AddChild("Bar");
    bar.Add<Area>(Hang::AlongTop, Vec2{}, Vec2{0, TopBarHeight});
    view->m_BackgroundImage = bar.Add<Image>(Ink.WithAlpha(0.92f));
    auto& logo = AddArea(bar, "Logo", {Hang::Left, {PageSide, 0}, {280, 60}});
    logo.Add<Image>(Color{0, 0, 0, 0});    // a text alone can't be held
    logo.Add<DebugUnlock>();
    AddText(logo, "Name", "K O R V A N E", 30, Light, Spot());
    // On the round letter: one wears a hat, the other is one.
    const auto addHat = [&](GameEventType season, const char* drawing, Spot spot) {
        const auto hat = AddImage(logo, drawing, Drawing(drawing), spot);
        hat->m_StopsTouches = false;
        view->m_Hats[season] = hat->Object().Add<Animator>("banner");
        hat->Object().SetActive(false);
    };
    addHat(GameEventType::Christmas, "gear/hat_santahat", {Hang::Left, {18, 14}, {48, 40}});
    addHat(GameEventType::Halloween, "gear/hat_jackolantern", {Hang::Left, {14, 4}, {56, 48}});

    auto& right = bar.AddChild("Right");
    right.Add<Area>(Hang::Right, Vec2{PageSide, 0}, Vec2{0, 60})->SetFit(Fit::Width);
    right.Add<ListLayout>(ListLayout::Direction::Across, 32.0f);
    auto& player = right.AddChild("Player");
    player.Add<Area>(Vec2{})->SetFit(Fit::Both);
    player.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(), ListLayout::Align::End);
    view->m_PlayerNameText = AddWord(player, "PlayerName", BodySize, Light);
    view->m_ProfileText = AddWord(player, "Profile", SmallSize, Muted);
    view->m_CashText = AddWord(right, "Cash", 24, Light);
    view->m_GoldText = AddWord(right, "Gold", 24, Light);
    for (const auto& money : {view->m_CashText, view->m_GoldText})
        money->m_Style.Outline = 2;    // the bar is orange at Halloween
    auto& buttons = right.AddChild("Buttons");
    buttons.Add<Area>(Vec2{0, 52})->SetFit(Fit::Width);
    buttons.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view->m_LeaderboardButton = AddIconButton(buttons, "LeaderboardButton", "controls/ranks");
    view->m_AchievementsButton = AddIconButton(buttons, "AchievementsButton", "controls/trophy");
    view->m_ShopButton = AddButton(buttons, "ShopButton", &Texts.shopView.shop, Look::Quiet, Vec2{140, 52});
    view->m_OptionsButton = AddButton(buttons, "OptionsButton", &Texts.mainView.options, Look::Quiet, Vec2{180, 52});
    return view;
}

Ref<LanguageSelectView> AddLanguageSelectView(SceneObject& on, const Ref<Area>& others)
{
    constexpr float width = 1360, soldierWidth = 480;
    const auto view = AddView<LanguageSelectView>(on, "LanguageSelectView");
    auto& sheet = *view->m_ViewObject;
    sheet.Add<Image>(Ink.WithAlpha(0.2f));
    sheet.Add<HidesOthers>(others);
    const auto add = [&](const char* name, Wording words, float size, float below) {
        const auto line = AddOutlined(sheet, name, size, Light, {Hang::Top, {0, below}, {width, size * 1.4f}});
        line->SetText(std::move(words));
        return line;
    };
    add("Logo", "K O R V A N E", 84, 64);
    add("Title", &Texts.languageSelectView.selectLanguage, 34, 190);
    view->m_ContributorText = add("Contributor", "", SmallSize, 248);

    // At both sides of the soldier, who waits.
    auto& languages = sheet.AddChild("Languages");
    languages.Add<Area>(Spot(Hang::Top, {0, 300}, {width, 0}))->SetFit(Fit::Height);
    languages.Add<GridLayout>(Vec2{0, 76}, Vec2{soldierWidth, Gap}, Margins(), 2);
    for (size_t i = 0; i < std::size(I18N::Languages); ++i) {
        const std::string name = I18N::Languages[i].OwnName;
        view->m_LanguageButtons[static_cast<I18N::Language>(i)] = AddButton(languages, name + "Button", name, Look::Plain, Vec2{});
    }
    view->m_Mark = [](Button& language, bool isChosen) {
        Select(language, isChosen);
        if (isChosen)
            language.Background()->SetTint(ChosenLanguageTint);
        language.Caption()->SetTint(isChosen ? Ink : Light);
    };

    view->m_PlayButton =
        AddButton(sheet, "PlayButton", &Texts.languageSelectView.playGame, Look::Primary, {Hang::Bottom, {0, 24}, {soldierWidth, 80}});
    view->m_PlayButton->SetInteractable(false);
    return view;
}
}
