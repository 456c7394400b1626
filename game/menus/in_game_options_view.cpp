#include "game/menus/in_game_options_view.h"

#include "game/battle/audio_manager.h"
#include "game/menus/in_game_pause_view.h"
#include "game/menus/view_manager.h"

namespace Korvane::View {
void InGameOptionsView::SwitchBack()
{
    AudioManager::PlayCancelSound();
    ViewManager::SwitchTo<InGamePauseView>();
}
}
