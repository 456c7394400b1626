#include "game/battle/in_game_manager.h"
#include "game/frame/scene_loader.h"

void InGameManager::GameOver()
{
    if (m_GameOver) {
        Log::Warning("Game is already over.");
        return;
    }
    m_GameOver = true;
    SceneLoader::LoadScene("Start");
}
