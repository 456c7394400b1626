#include "game/frame/escape_manager.h"

#include "engine/input/input.h"
#include "game/battle/audio_manager.h"
#include "game/battle/in_game_manager.h"
#include "game/frame/debug_console.h"
#include "game/frame/dialog.h"
#include "game/menus/view_manager.h"
#include "game/modes/range/shooting_range.h"
#include "game/modes/tutorial/lesson_panel.h"

using namespace Korvane;

void EscapeManager::OnFrame()
{
    if (!Input::WasPressed(Key::Escape))
        return;
    if (DebugConsole::Visible()) {
        DebugConsole::Hide();
    } else if (Dialog::HasActiveDialog()) {
        Dialog::CloseAll();
    } else if (InGameUIManager::HasInstance() && InGameUIManager::Instance().IsChatContainerVisible()) {
        AudioManager::PlayClickSound();
        InGameUIManager::Instance().HideChatContainer();
    } else if (ShootingRange::SetupUIOpened()) {
        AudioManager::PlayCancelSound();
        ShootingRange::HideSetupUI();
    } else if (LessonPanel::ShouldHandleEscape()) {
        LessonPanel::HandleEscape();
    } else if (View::ViewManager::HasInstance() && View::ViewManager::DetectPause()) {
        View::ViewManager::HandleEscape();
    } else if (InGameManager::HasInstance()) {
        InGameManager::Instance().HandleEscape();
    }
}
