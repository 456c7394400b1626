#pragma once

#include "engine/core/time.h"
#include "engine/storage/preferences.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/service_settings.h"
#include "tests/scene_test.h"

using namespace Korvane;

/// A test in one of the game's scenes. The date lies outside all seasons, and there are no web services.
class FrameTest : public SceneTest {
protected:
    explicit FrameTest(std::string scene) : m_Scene(std::move(scene))
    {
        constexpr int64_t March2026 = 1772530000;
        Time::SetUnixSeconds(March2026);
        UseWeb("");
        Restart();
    }
    static void UseWeb(const std::string& address) { Korvane::ServiceSettings::UseAllAt(address); }
    /// Ends the program and starts it again.
    void Restart()
    {
        World::Get().Clear();
        Time::SetScale(1);
        Preferences::SaveChanges();
        Files::Flush();
        Preferences::Reload();
        Scenes::Load(m_Scene);
        Frames(2);
    }
    static PlayerData& Data() { return PlayerDataManager::SavedData(); }

    std::string m_Scene;
};
