#include "game/battle/in_game_manager.h"
#include "game/frame/scene_loader.h"

void InGameManager::GameOver()
{
    if (!std::exchange(m_GameOver, true))
        SceneLoader::LoadScene("Start");
}
