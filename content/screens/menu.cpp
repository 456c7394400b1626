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

/// Makes the other screens invisible while its own screen is shown.
class OtherScreensHider : public Component {
public:
    explicit OtherScreensHider(Ref<Area> otherScreens) : m_OtherScreens(std::move(otherScreens)) {}

private:
    void OnEnable() override { m_OtherScreens->SetAlpha(0); }
    void OnDisable() override
    {
        if (m_OtherScreens)
            m_OtherScreens->SetAlpha(1);
    }

    Ref<Area> m_OtherScreens;
};

/// Adds a text whose area is as large as the text.
Ref<Label> AddFittedText(SceneObject& parent, const char* name, float size, Color tint)
{
    const auto text = AddText(parent, name, "", size, tint, AutoSize);
    text->Get<Area>()->SetFit(Fit::Both);
    return text;
}

Ref<Button> AddIconButton(SceneObject& parent, const char* name, const char* icon)
{
    const auto button = AddButton(parent, name, "", Look::Quiet, Vec2{56, 52});
    AddImage(button->Object(), "Icon", Drawing(icon), Vec2{28, 28}, LightColor);
    return button;
}

/// Adds the name of the game. At Christmas, its "O" wears a hat; at Halloween, a pumpkin covers the "O".
void AddLogo(SceneObject& bar, TopBarView& view)
{
    auto& logo = AddArea(bar, "Logo", {Anchor::Left, {PageMargin, 0}, {280, 60}});
    logo.Add<Image>(Transparent);    // makes the logo react to touches, which a text alone doesn't
    logo.Add<DebugUnlock>();         // unlocks the debug mode when the player holds the logo for ten seconds
    AddText(logo, "Name", "K O R V A N E", 30, LightColor, Fill);
    const auto addHat = [&](GameEventType season, const char* drawing, AreaPlacement placement) {
        const auto hat = AddIcon(logo, drawing, Drawing(drawing), placement);
        view.m_Hats[season] = hat->Object().Add<Animator>("banner");
        hat->Object().SetActive(false);
    };
    addHat(GameEventType::Christmas, "gear/hat_santahat", {Anchor::Left, {18, 14}, {48, 40}});
    addHat(GameEventType::Halloween, "gear/hat_jackolantern", {Anchor::Left, {14, 4}, {56, 48}});
}

/// Adds the player's name with the id of the profile below it, and beside them the player's cash and gold.
void AddPlayerAndMoney(SceneObject& row, TopBarView& view)
{
    auto& player = row.AddChild("Player");
    player.Add<Area>(AutoSize)->SetFit(Fit::Both);
    player.Add<ListLayout>(ListLayout::Direction::Down, 0.0f, Margins(), ListLayout::Align::End);
    view.m_PlayerNameText = AddFittedText(player, "PlayerName", BodySize, LightColor);
    view.m_ProfileText = AddFittedText(player, "Profile", SmallSize, MutedColor);
    view.m_CashText = AddFittedText(row, "Cash", 24, LightColor);
    view.m_GoldText = AddFittedText(row, "Gold", 24, LightColor);
    for (const auto& text : {view.m_CashText, view.m_GoldText})
        text->m_Style.Outline = 2;    // at Halloween the bar is orange, and the texts would be hard to read
}
}

/// Adds the bar above the menus: the logo, the player's name and money, and the buttons that open the ranks, the shop and the options.
Ref<TopBarView> AddTopBar(SceneObject& parent)
{
    const auto view = AddView<TopBarView>(parent, "TopBarView");
    auto& bar = view->m_ViewObject->AddChild("Bar");
    bar.Add<Area>(Anchor::AlongTop, Vec2{}, Vec2{Stretched, TopBarHeight});
    view->m_BackgroundImage = bar.Add<Image>(DarkColor.WithAlpha(0.92f));
    AddLogo(bar, *view);

    auto& right = bar.AddChild("Right");
    right.Add<Area>(Anchor::Right, Vec2{PageMargin, 0}, Vec2{ContentWidth, 60})->SetFit(Fit::Width);
    right.Add<ListLayout>(ListLayout::Direction::Across, 32.0f);
    AddPlayerAndMoney(right, *view);
    auto& buttons = right.AddChild("Buttons");
    buttons.Add<Area>(Vec2{ContentWidth, 52})->SetFit(Fit::Width);
    buttons.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view->m_LeaderboardButton = AddIconButton(buttons, "LeaderboardButton", "controls/ranks");
    view->m_AchievementsButton = AddIconButton(buttons, "AchievementsButton", "controls/trophy");
    view->m_ShopButton = AddButton(buttons, "ShopButton", &Texts.shopView.shop, Look::Quiet, Vec2{140, 52});
    view->m_OptionsButton = AddButton(buttons, "OptionsButton", &Texts.mainView.options, Look::Quiet, Vec2{180, 52});
    return view;
}

namespace {
constexpr float LanguagesWidth = 1360, MiddleColumnWidth = 480;

/// Adds a button for each language, in two columns. The soldier of the menu stands in the gap between them.
void AddLanguageButtons(SceneObject& screen, LanguageSelectView& view)
{
    auto& languages = screen.AddChild("Languages");
    languages.Add<Area>(AreaPlacement(Anchor::Top, {0, 300}, {LanguagesWidth, ContentHeight}))->SetFit(Fit::Height);
    constexpr int Columns = 2;
    constexpr float gapForSoldier = MiddleColumnWidth;
    languages.Add<GridLayout>(Vec2{EqualColumnWidth, 76}, Vec2{gapForSoldier, Gap}, Margins(), Columns);
    for (size_t i = 0; i < std::size(I18N::Languages); ++i) {
        const std::string name = I18N::Languages[i].OwnName;
        view.m_LanguageButtons[static_cast<I18N::Language>(i)] = AddButton(languages, name + "Button", name, Look::Plain, AutoSize);
    }
    view.m_SetHighlighted = [](Button& button, bool isChosen) {
        SetHighlighted(button, isChosen);
        if (isChosen)    // lighter than other highlighted buttons
            button.Background()->SetTint(ChosenLanguageTint);
        button.Caption()->SetTint(isChosen ? DarkColor : LightColor);
    };
}
}

/// Adds the first screen that a new player sees, which asks for the language. `otherScreens` contains all other screens. They are invisible
/// while this one is shown.
Ref<LanguageSelectView> AddLanguageSelectView(SceneObject& parent, const Ref<Area>& otherScreens)
{
    const auto view = AddView<LanguageSelectView>(parent, "LanguageSelectView");
    auto& screen = *view->m_ViewObject;
    screen.Add<Image>(DarkColor.WithAlpha(0.2f));
    screen.Add<OtherScreensHider>(otherScreens);
    const auto addLine = [&](const char* name, ControlText text, float size, float top) {
        const auto line = AddOutlinedText(screen, name, size, LightColor, {Anchor::Top, {0, top}, {LanguagesWidth, size * 1.4f}});
        line->SetText(std::move(text));
        return line;
    };
    addLine("Logo", "K O R V A N E", 84, 64);
    addLine("Title", &Texts.languageSelectView.selectLanguage, 34, 190);
    view->m_ContributorText = addLine("Contributor", "", SmallSize, 248);

    AddLanguageButtons(screen, *view);

    view->m_PlayButton = AddButton(screen, "PlayButton", &Texts.languageSelectView.playGame, Look::Primary,
                                   {Anchor::Bottom, {0, 24}, {MiddleColumnWidth, 80}});
    view->m_PlayButton->SetInteractable(false);    // until the player has chosen a language
    return view;
}
}
