#include "game/menus/match_start.h"

#include "engine/scene/scenes.h"
#include "game/frame/global_data.h"
#include "game/frame/scene_loader.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
bool MatchStart::IsPlayable(GameMode mode) { return Scenes::Exists(GlobalData::GetSceneNameByGameMode(mode)); }

void MatchStart::LoadMatch()
{
    Multiplayer::MultiplayerManager::SwitchToOfflineRoom();
    SceneLoader::LoadScene(GlobalData::GetSceneNameByGameMode(GlobalData::GameMode));
}
}
