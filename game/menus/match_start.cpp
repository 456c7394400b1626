#include "game/menus/match_start.h"

#include "engine/room/room_client.h"
#include "engine/scene/scenes.h"
#include "game/battle/audio_manager.h"
#include "game/frame/global_data.h"
#include "game/frame/scene_loader.h"

namespace Korvane {
bool MatchStart::IsPlayable(GameMode mode) { return Scenes::Exists(GlobalData::GetSceneNameByGameMode(mode)); }

void MatchStart::LoadMatch()
{
    auto& room = RoomClient::Main();
    room.SetOffline(true);    // leaves a server
    if (!room.IsInRoom())
        room.CreateRoom();
    AudioManager::PlayClickSound();
    SceneLoader::LoadScene(GlobalData::GetSceneNameByGameMode(GlobalData::GameMode));
}
}
