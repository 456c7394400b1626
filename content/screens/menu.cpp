#include "content/screens/menu.h"

#include "content/screens/language_names.h"
#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/grid_layout.h"
#include "engine/interface/list_layout.h"
#include "game/menus/debug_unlock.h"
#include "game/menus/language_select_view.h"
#include "game/menus/top_bar_view.h"

using namespace Korvane;
using namespace Korvane::View;
using namespace Style;

namespace {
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
    auto& logo = bar.AddChild("Logo");
    logo.Add<Area>(Hang::Left, Vec2{PageSide, 0}, Vec2{280, 60});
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
    auto& buttons = right.AddChild("Buttons");
    buttons.Add<Area>(Vec2{0, 52})->SetFit(Fit::Width);
    buttons.Add<ListLayout>(ListLayout::Direction::Across, 12.0f);
    view->m_LeaderboardButton = AddIconButton(buttons, "LeaderboardButton", "controls/ranks");
    view->m_AchievementsButton = AddIconButton(buttons, "AchievementsButton", "controls/trophy");
    view->m_ShopButton = AddButton(buttons, "ShopButton", "", Look::Quiet, Vec2{140, 52});
    view->m_OptionsButton = AddButton(buttons, "OptionsButton", "", Look::Quiet, Vec2{180, 52});
    return view;
}

Ref<LanguageSelectView> AddLanguageSelectView(SceneObject& on)
{
    const auto view = AddView<LanguageSelectView>(on, "LanguageSelectView");
    view->m_ViewObject->Add<Image>(Ink);
    auto& panel = view->m_ViewObject->AddChild("Panel");
    panel.Add<Area>(Hang::Middle, Vec2{}, Vec2{800, 0})->SetFit(Fit::Height);
    panel.Add<ListLayout>(ListLayout::Direction::Down, 32.0f);
    view->m_TitleText = AddText(panel, "Title", "", TitleSize);
    view->m_TitleText->m_Style.Align = TextAlign::Center;

    auto& languages = panel.AddChild("Languages");
    languages.Add<Area>(Spot(Hang::AlongTop, {}, {0, 0}))->SetFit(Fit::Height);
    languages.Add<GridLayout>(Vec2{0, 72}, Vec2{Gap, Gap}, Margins(), 2);
    for (size_t i = 0; i < std::size(LanguageNames); ++i) {
        const std::string name = LanguageNames[i];
        view->m_LanguageButtons[static_cast<I18N::Language>(i)] = AddButton(languages, name + "Button", name, Look::Plain, Vec2{});
    }
    view->m_Mark = [](Button& button, bool isChosen) { Select(button, isChosen); };

    view->m_ContributorText = AddText(panel, "Contributor", "", SmallSize, Muted, {Hang::AlongTop, {}, {0, 28}});
    view->m_ContributorText->m_Style.Align = TextAlign::Center;
    view->m_PlayButton = AddButton(panel, "PlayButton", "", Look::Primary, {Hang::AlongTop, {}, {0, 88}});
    view->m_PlayButton->SetInteractable(false);
    return view;
}
