#pragma once

#include "engine/platform/local_games.h"
#include "game/frame/stored_text.h"
#include "game/menus/view_manager.h"
#include "tests/frame/frame_test.h"

using namespace Korvane;

/// A test that begins in the main menu, right after the program has started.
class StartTest : public FrameTest {
protected:
    StartTest() : FrameTest("Start") { ReachMenu(); }

    void ReachMenu()
    {
        for (int i = 0; i < 300 && !Korvane::View::ViewManager::CurrentView(); ++i) {
            Files::Flush();
            Frames(1);
        }
        Frames(2);
        ASSERT_TRUE(Korvane::View::ViewManager::CurrentView());
        EXPECT_EQ(Korvane::View::ViewManager::CurrentView()->ClassName(), "MainView");
    }
    /// Restarts the program with a games service in this state.
    void StartAgain(LocalGames::Behavior mood = LocalGames::Behavior::Works)
    {
        auto games = std::make_unique<LocalGames>();
        games->m_Behavior = mood;
        StartAgain(std::move(games));
    }
    void StartAgain(std::unique_ptr<GamesService> games)
    {
        GamesService::Use(std::move(games));
        Restart();
        ReachMenu();
    }
    std::optional<PlayerData> InCloud()
    {
        Files::Flush();
        Frames(1);
        const auto saved = GamesService::Current().Load("kv_save_1").Value();
        return saved.Content ? Korvane::StoredText::Decrypt<PlayerData>(*saved.Content) : std::nullopt;
    }
    void PutIntoCloud(PlayerData data)
    {
        GamesService::Current().Save("kv_save_1", [data] { return Korvane::StoredText::Encrypt(data); }, "");
        Files::Flush();
    }
};
