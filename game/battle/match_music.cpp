#include "game/battle/in_game_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"

namespace Korvane {
void InGameManager::PlayBattleMusic()
{
    const auto* mode = FindModeFacts(GlobalData::GameMode);
    const char* music = mode ? mode->Music : "BattleMusics";
    if (music)
        AudioManager::PlayMusic(PickSound(music));    // one of several pieces, at random
    else
        AudioManager::StopMusic();    // the mode starts its own music later
}
}
