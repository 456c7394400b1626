#include "content/scenes/managers.h"
#include "content/screens/pause_menu.h"
#include "engine/interface/button.h"
#include "game/menus/in_game_pause_view.h"
#include "game/menus/view_manager.h"
#include "tests/room/room_server_test.h"

using namespace Korvane;
using namespace Korvane::View;

namespace {
const SceneContent PauseInRoom("PauseInRoom", [](SceneBuilder& scene) {
    AddManagers(scene);
    AddPauseMenu(scene);
});

class PauseInRoomTest : public RoomServerTest {
protected:
    bool CanEndTheMatchForAll()
    {
        Scenes::Load("PauseInRoom");
        Frames(2);
        ViewManager::Initialize();
        return InGamePauseView::Instance()->m_BackToLobbyButton->Object().IsSelfActive();
    }
};
}

TEST_F(PauseInRoomTest, OnlyTheHostCanEndTheMatchForAll)
{
    Create(Connect("Host"), "Room");
    auto& player = Connect(RoomClient::Main(), "Guest");
    Join(player, "Room");
    EXPECT_FALSE(CanEndTheMatchForAll());
    player.LeaveRoom();
    EXPECT_TRUE(Until([&] { return !player.IsInRoom(); }));
    EXPECT_FALSE(CanEndTheMatchForAll());
    Create(player, "His own");
    EXPECT_TRUE(CanEndTheMatchForAll());
}
