#pragma once

#include "engine/storage/preferences.h"
#include "game/frame/player_data_manager.h"
#include "tests/scene_test.h"

/// A test in one scene of the game.
class FrameTest : public SceneTest {
protected:
    explicit FrameTest(std::string scene) : m_Scene(std::move(scene)) { Restart(); }
    /// The program ends and starts again.
    void Restart()
    {
        World::Get().Clear();
        Preferences::SaveChanges();
        Files::Flush();
        Preferences::Reload();
        Scenes::Load(m_Scene);
        Frames(2);
    }
    static PlayerData& Data() { return PlayerDataManager::SavedData(); }

    std::string m_Scene;
};
