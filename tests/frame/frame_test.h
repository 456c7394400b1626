#pragma once

#include "engine/storage/files.h"
#include "engine/storage/preferences.h"
#include "game/frame/player_data_manager.h"
#include "tests/scene_test.h"

#include <filesystem>
#include <unistd.h>

/// A test with player files of its own, in one scene of the game.
class FrameTest : public SceneTest {
protected:
    explicit FrameTest(std::string scene)
        : m_Folder(std::filesystem::temp_directory_path() / ("korvane-test-" + std::to_string(getpid()))), m_Scene(std::move(scene))
    {
        Files::SetFolder(m_Folder);
        Restart();
    }
    ~FrameTest() override
    {
        World::Get().Clear();
        Files::Flush();
        std::filesystem::remove_all(m_Folder);
    }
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

    std::filesystem::path m_Folder;
    std::string m_Scene;
};
