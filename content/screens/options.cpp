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
constexpr float SideMargin = 120, ColumnGap = 64;

SceneObject& AddOptionsPage(SceneObject& parent, const char* name)
{
    constexpr int Columns = 2;
    return AddGrid(parent, name, {EqualColumnWidth, ControlHeight}, {ColumnGap, Gap}, Columns);
}

SceneObject& PageOf(const OptionsBase& view, OptionType type) { return *view.m_Pages[static_cast<size_t>(type)]; }

/// Adds a panel with empty pages, and a header with the back button and the selector that switches between the pages. `pageNames` has to be
/// in the order of `OptionType`.
void AddPagesWithSelector(OptionsBase& view, float topMargin, std::initializer_list<const char*> pageNames)
{
    auto& panel = AddPanel(*view.m_ViewObject, "Panel", {Anchor::AlongTop, {SideMargin, topMargin}, {Stretched, ContentHeight}});
    auto& header = AddPageHeader(panel, ControlHeight);
    const auto backButton = AddButton(header, "BackButton", &Texts.common.Back, Look::Plain, Vec2{184, ControlHeight});
    backButton->OnClick().Add(&view, &ViewBase::Escape);
    view.m_TypeSelector = AddSelector(header, "TypeSelector", "");
    view.m_TypeSelector->m_LabelText->Object().SetActive(false);    // no label, because the name of the page stands between the arrows
    view.m_TypeSelector->m_DataText->m_Style.Size = LabelSize;
    for (const auto* name : pageNames)
        view.m_Pages.emplace_back(AddOptionsPage(panel, name));
}

/// Adds the options that the menu and the pause menu share.
void AddSharedOptions(OptionsBase& view)
{
    const auto& texts = Texts.optionsView;
    for (const auto& option : PlayerOptions())
        view.m_Selectors.push_back(AddSelector(PageOf(view, option.Page), std::string(option.Name) + "Selector", option.Label));

    auto& volumes = PageOf(view, OptionType::VolumeControl);
    auto& musicVolume = AddLabeledRow(volumes, "MusicVolume", &texts.musicVolume);
    view.m_MusicVolumeSlider = AddSlider(musicVolume, "MusicVolumeSlider");
    auto& effectsVolume = AddLabeledRow(volumes, "SFXVolume", &texts.sfxVolume);
    view.m_SFXVolumeSlider = AddSlider(effectsVolume, "SFXVolumeSlider");
    auto& layout = AddLabeledRow(PageOf(view, OptionType::InputControl), "LayoutCustomizing", &texts.layoutCustomizing);
    view.m_LayoutCustomizingButton = AddButton(layout, "CustomizeButton", &texts.customize);
}

/// Adds the screen on which the player chooses between the profile on this device and the one in the cloud.
Ref<DataConflictResolutionView> AddConflictView(SceneObject& parent)
{
    const auto view = AddView<DataConflictResolutionView>(parent, "DataConflictResolutionView");
    view->m_ViewObject->Add<Image>(DarkColor.WithAlpha(0.7f));
    auto& panel = AddPanel(*view->m_ViewObject, "Panel", {Anchor::Middle, {}, {960, ContentHeight}});
    const auto& texts = Texts.DataConflictResolutionView;
    AddText(panel, "Title", &texts.DataConflictDetected, TitleSize);
    view->m_InfoText = AddText(panel, "Info", "", BodySize, MutedColor);
    auto& buttons = AddRow(panel, "Choice", 88);
    view->m_UseLocalDataButton = AddButton(buttons, "UseLocalDataButton", &texts.UseLocalData);
    view->m_UseCloudDataButton = AddButton(buttons, "UseCloudDataButton", &texts.UseCloudData);
    view->m_Loading = AddLoadingOverlay(*view->m_ViewObject, "Loading");
    return view;
}

/// Makes the panel look like the other pages of the menu: without a background, and with the back button at the same position.
void MakeLookLikePage(SceneObject& panel)
{
    constexpr float panelMargin = 24;    // the controls in a panel begin this far from its edge
    panel.Get<Area>()->SetPlacement({Anchor::AlongTop, {PageMargin - panelMargin, 0}, {}});
    panel.Get<Image>()->SetTint(Transparent);
    panel.Get<Image>()->m_BorderWidth = 0;
}

/// Adds the controls of the page "GameData", on which the player signs in.
Ref<GameDataPage> AddGameDataPage(SceneObject& parent, OptionsView& view)
{
    const auto account = view.Object().Add<GameDataPage>();
    auto& signIn = AddLabeledRow(PageOf(view, OptionType::GameData), "SocialAuthentication", &Texts.optionsView.GooglePlayGames);
    account->m_SocialAuthenticationButton = AddButton(signIn, "SignInButton", "");
    account->m_Loading = AddLoadingOverlay(parent, "Loading");
    account->m_DataConflictResolutionView = AddConflictView(parent);
    return account;
}
}

/// Adds the options of the menu. Returns the page "GameData", on which the player signs in.
Ref<GameDataPage> AddOptionsView(SceneObject& parent)
{
    const auto view = AddView<OptionsView>(parent, "OptionsView");
    view->m_ViewObject->Add<Image>(DarkColor.WithAlpha(0.94f));
    view->m_ViewObject->Get<Area>()->SetPlacement(Margins(0, TopBarHeight, 0, 0));
    constexpr float topMargin = 0;
    AddPagesWithSelector(*view, topMargin, {"GameSettings", "Graphics", "VolumeControl", "InputControl", "GameData"});
    MakeLookLikePage(view->m_ViewObject->Child("Panel"));

    auto& game = PageOf(*view, OptionType::GameSettings);
    view->m_LanguageSelector = AddSelector(game, "LanguageSelector", &Texts.optionsView.language);
    for (const auto& language : I18N::Languages) {
        const char* const name = language.OwnName;
        view->m_LanguageSelector->Add(name, name);    // the name is both the key and the text that the player sees
    }
    AddSharedOptions(*view);    // those that the pause menu has, too
    auto& debugConsole = AddLabeledRow(game, "DebugConsole", "Debug Console");
    view->m_DebugConsoleButton = AddButton(debugConsole, "DebugConsoleButton", "");    // its caption changes between "Enable" and "Disable"

    view->m_GameDataPage = AddGameDataPage(parent, *view);
    view->m_LayoutCustomizeView = AddLayoutEditor(parent);
    return view->m_GameDataPage;
}

/// Adds the options of the pause menu: those of the menu, without the language, the debug console and the account.
Ref<InGameOptionsView> AddInGameOptionsView(SceneObject& parent)
{
    const auto view = AddView<InGameOptionsView>(parent, "InGameOptionsView");
    view->m_ViewObject->Add<Image>(DarkColor.WithAlpha(0.4f));
    constexpr float topMargin = 176;
    AddPagesWithSelector(*view, topMargin, {"GameSettings", "Graphics", "VolumeControl", "InputControl"});
    AddSharedOptions(*view);
    view->m_LayoutCustomizeView = AddLayoutEditor(parent);
    return view;
}
}
