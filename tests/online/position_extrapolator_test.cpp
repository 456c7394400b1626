#include "engine/room/network_objects.h"
#include "game/battle/in_game_manager.h"
#include "game/online/sync_transform.h"
#include "game/player/player_controller.h"
#include "tests/room/room_server_test.h"

#include <deque>

using namespace Korvane;

/// The master's machine decides whether enemies hit a player. So it must show
/// remote players where they are on their own screens, in spite of the delay.
TEST_F(RoomServerTest, AFarFriendIsWhereHeStandsOnHisOwnScreen)
{
    constexpr int ping = 150, framesOnTheWay = 5, framesBetweenStates = 6;
    // Units a second, for one second each: the player walks, stops, turns round and sprints.
    constexpr float runs[] = {3, 0, -4.5f, 3, 0, 4.5f, -3, 0};
    Create(Connect(RoomClient::Main(), "Host"), "Cellar");
    auto& guest = Join(Connect("Guest"), "Cellar");
    Scenes::Load("EmptyField");
    Frames(2);
    NetworkObjects::Create("Player", {5, 0});
    guest.SetPlayerProperties({{"Ping", ping}});
    guest.SendToOthers(PeerMessage::Created, {guest.AllocateId(), std::string("Player"), Vec2{20, 0}, Turn{}});
    const int number = guest.LocalPlayer().Number;
    ASSERT_TRUE(Until([&] { return InGameManager::HasBegun() && InGameManager::Instance().GetPlayerControllerByActorNumber(number); }));
    auto& copy = InGameManager::Instance().GetPlayerControllerByActorNumber(number)->Object();

    float x = 20;
    std::deque<float> onTheWay(framesOnTheWay, x);
    int frame = 0, near = 0;
    for (const float speed : runs) {
        for (int i = 0; i < 60; ++i, ++frame) {
            x += speed / 60;
            onTheWay.push_back(x);
            if (frame % framesBetweenStates == 0) {
                const ValueList state{Vec2{onTheWay.front(), 0}, ToValue(Turn{})};
                StateReader reader(state);
                copy.Get<Multiplayer::SyncTransform>()->ReadState(reader);
            }
            onTheWay.pop_front();
            Frames(1);
            near += std::abs(copy.Position().x - x) <= 0.5f;
        }
    }
    EXPECT_GE(near, frame * 9 / 10);    // wrong only for a moment after each change of speed
}
