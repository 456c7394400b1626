#include "content/screens/options.h"

#include "content/screens/layout_editor.h"
#include "content/screens/menu.h"
#include "content/screens/page.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "game/frame/language_manager.h"
#include "game/frame/languages.h"
#include "game/menus/game_data_page.h"
#include "game/menus/in_game_options_view.h"
#include "game/menus/layout_customize_view.h"
#include "game/menus/options_view.h"
#include "game/progression/data_conflict_resolution_view.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr float Side = 120, BetweenColumns = 64;

SceneObject& AddOptionsPage(SceneObject& on, const char* name)
{
    auto& page = AddGrid(on, name, {0, ControlHeight}, {BetweenColumns, Gap}, 2);
    return page;
}

/// A line of a page: something to set beside its label.
SceneObject& AddLine(SceneObject& page, const char* name, Wording label)
{
    auto& line = AddRow(page, name);
    AddText(line, "Label", std::move(label), BodySize, Muted, Spot());
    return line;
}

SceneObject& PageOf(const OptionsBase& view, OptionType type) { return *view.m_Containers[static_cast<size_t>(type)]; }

/// The empty pages below their selector. `above` stays free.
void AddPages(OptionsBase& view, float above, std::initializer_list<const char*> names)
{
    auto& panel = AddPanel(*view.m_ViewObject, "Panel", {Hang::AlongTop, {Side, above}, {}});
    auto& head = AddPageHead(panel, ControlHeight);
    AddButton(head, "BackButton", &Texts.common.Back, Look::Plain, Vec2{184, ControlHeight})->OnClick().Add(&view, &ViewBase::Escape);
    view.m_TypeSelector = AddSelector(head, "TypeSelector", "");
    view.m_TypeSelector->m_LabelText->Object().SetActive(false);
    view.m_TypeSelector->m_DataText->m_Style.Size = LabelSize;
    for (const auto* name : names)
        view.m_Containers.emplace_back(AddOptionsPage(panel, name));
}

/// What the menu and the battle share.
void AddOptions(OptionsBase& view)
{
    const auto& texts = Texts.optionsView;
    for (const auto& option : PlayerOptions())
        view.m_Selectors.push_back(AddSelector(PageOf(view, option.Page), std::string(option.Name) + "Selector", option.Label));

    auto& volumes = PageOf(view, OptionType::VolumeControl);
    view.m_MusicVolumeSlider = AddSlider(AddLine(volumes, "MusicVolume", &texts.musicVolume), "MusicVolumeSlider");
    view.m_SFXVolumeSlider = AddSlider(AddLine(volumes, "SFXVolume", &texts.sfxVolume), "SFXVolumeSlider");
    auto& layout = AddLine(PageOf(view, OptionType::InputControl), "LayoutCustomizing", &texts.layoutCustomizing);
    view.m_LayoutCustomizingButton = AddButton(layout, "CustomizeButton", &texts.customize);
}

Ref<DataConflictResolutionView> AddConflictView(SceneObject& on)
{
    const auto view = AddView<DataConflictResolutionView>(on, "DataConflictResolutionView");
    view->m_ViewObject->Add<Image>(Ink.WithAlpha(0.7f));
    auto& panel = AddPanel(*view->m_ViewObject, "Panel", {Hang::Middle, {}, {960, 0}});
    const auto& texts = Texts.DataConflictResolutionView;
    AddText(panel, "Title", &texts.DataConflictDetected, TitleSize);
    view->m_InfoText = AddText(panel, "Info", "", BodySize, Muted);
    auto& choice = AddRow(panel, "Choice", 88);
    view->m_UseLocalDataButton = AddButton(choice, "UseLocalDataButton", &texts.UseLocalData);
    view->m_UseCloudDataButton = AddButton(choice, "UseCloudDataButton", &texts.UseCloudData);
    view->m_Loading = AddWaitSheet(*view->m_ViewObject, "Loading");
    return view;
}
}

Ref<GameDataPage> AddOptionsView(SceneObject& on)
{
    const auto view = AddView<OptionsView>(on, "OptionsView");
    view->m_ViewObject->Add<Image>(Ink.WithAlpha(0.94f));
    view->m_ViewObject->Get<Area>()->SetSpot(Margins(0, TopBarHeight, 0, 0));
    AddPages(*view, 0, {"GameSettings", "Graphics", "VolumeControl", "InputControl", "GameData"});
    auto& panel = view->m_ViewObject->Child("Panel");    // a page like all others, with the way back at the same place
    panel.Get<Area>()->SetSpot({Hang::AlongTop, {PageSide - 24, 0}, {}});
    panel.Get<Image>()->SetTint(Color{0, 0, 0, 0});
    panel.Get<Image>()->m_BorderWidth = 0;

    auto& game = PageOf(*view, OptionType::GameSettings);
    view->m_LanguageSelector = AddSelector(game, "LanguageSelector", &Texts.optionsView.language);
    for (const auto& language : I18N::Languages)
        view->m_LanguageSelector->Add(language.OwnName, language.OwnName, false);
    AddOptions(*view);
    view->m_DebugConsoleButton = AddButton(AddLine(game, "DebugConsole", "Debug Console"), "DebugConsoleButton", "");

    const auto account = view->Object().Add<GameDataPage>();
    view->m_GameDataPage = account;
    auto& signIn = AddLine(PageOf(*view, OptionType::GameData), "SocialAuthentication", &Texts.optionsView.GooglePlayGames);
    account->m_SocialAuthenticationButton = AddButton(signIn, "SignInButton", "");
    account->m_Loading = AddWaitSheet(on, "Loading");
    account->m_DataConflictResolutionView = AddConflictView(on);
    view->m_LayoutCustomizeView = AddLayoutEditor(on);
    return account;
}

Ref<InGameOptionsView> AddInGameOptionsView(SceneObject& on)
{
    const auto view = AddView<InGameOptionsView>(on, "InGameOptionsView");
    view->m_ViewObject->Add<Image>(Ink.WithAlpha(0.4f));
    AddPages(*view, 176, {"GameSettings", "Graphics", "VolumeControl", "InputControl"});
    AddOptions(*view);
    view->m_LayoutCustomizeView = AddLayoutEditor(on);
    return view;
}
}
