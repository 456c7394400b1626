#include "content/screens/pause_menu.h"

#include "content/screens/options.h"
#include "content/screens/rooms.h"
#include "content/screens/style.h"
#include "content/screens/view.h"
#include "engine/interface/screen_layer.h"
#include "engine/scene/scenes.h"
#include "game/frame/language_manager.h"
#include "game/menus/in_game_options_view.h"
#include "game/menus/in_game_pause_view.h"
#include "game/menus/jukebox.h"
#include "game/menus/rooms/in_game_admin_view.h"
#include "game/menus/view_manager.h"

namespace Korvane {
using namespace View;
using namespace Style;

namespace {
const auto& Texts = LanguageManager::Data();
constexpr int LayerOrder = 1;    // in front of the battle's display, whose order is 0

/// Adds the controls with which the player changes the music.
Ref<Jukebox> AddJukebox(SceneObject& panel)
{
    const auto jukebox = panel.Add<Jukebox>();
    jukebox->m_NowPlayingText = AddText(panel, "NowPlaying", "", SmallSize, MutedColor, TextAlign::Center);
    const auto stepper = AddStepper(panel, "Music");
    jukebox->m_PreviousMusicButton = stepper.Previous;
    jukebox->m_NextMusicButton = stepper.Next;
    jukebox->m_MusicNameText = stepper.Value;
    return jukebox;
}

/// Adds the first screen of the pause menu.
Ref<InGamePauseView> AddPauseView(SceneObject& parent)
{
    const auto view = AddView<InGamePauseView>(parent, "InGamePauseView");
    view->m_ViewObject->Add<Image>(DarkColor.WithAlpha(0.55f));
    auto& panel = AddPanel(*view->m_ViewObject, "Panel", {Anchor::Middle, {}, {560, ContentHeight}});
    AddText(panel, "Title", &Texts.game.gamePaused, TitleSize);
    const auto resumeButton = AddButton(panel, "ResumeButton", &Texts.game.Resume, Look::Primary);
    resumeButton->OnClick().Add(view.Get(), &ViewBase::Escape);    // leaving this screen resumes the match
    view->m_OptionsButton = AddButton(panel, "OptionsButton", &Texts.mainView.options);
    view->m_AdminButton = AddButton(panel, "AdminButton", &Texts.game.UserKickBan);
    view->m_BackToLobbyButton = AddButton(panel, "BackToLobbyButton", &Texts.game.BackToLobby);
    view->m_ExitButton = AddButton(panel, "ExitButton", &Texts.gameResult.backToMain, Look::Quiet);
    view->m_Jukebox = AddJukebox(panel);
    return view;
}
}

/// Adds the pause menu of a battle, and the two screens that open from it: the options, and the one on which the host kicks or bans
/// players.
void AddPauseMenu(SceneBuilder& scene)
{
    auto& screens = scene.Add("PauseMenu");
    screens.Add<ScreenLayer>(LayerOrder);
    screens.Add<ViewManager>();
    const auto pause = AddPauseView(screens);
    const auto options = AddInGameOptionsView(screens);
    pause->m_OptionsView = options;
    const auto admin = AddInGameAdminView(screens);
    admin->m_PauseView = pause;
    pause->m_AdminView = admin;
}
}
