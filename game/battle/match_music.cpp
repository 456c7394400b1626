// What plays during a match.

#include "game/battle/in_game_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"

namespace Korvane {
void InGameManager::PlayBattleMusic()
{
    const auto* mode = FindFacts(GlobalData::GameMode);
    const char* music = mode ? mode->Music : "BattleMusics";
    music ? AudioManager::PlayMusic(PickSound(music)) : AudioManager::StopMusic();
}
}
