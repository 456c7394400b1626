#include "game/online/foresight.h"

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"
#include "game/online/properties.h"

#include <algorithm>
#include <utility>

namespace Korvane::Multiplayer {
namespace {
constexpr float MostSeconds = 0.2f;    // ahead: whoever ran for longer may have turned
constexpr float Fastest = 12;          // units a second; who is faster was put elsewhere

/// Half the way there and back, through the server, and the time until he speaks again.
float SecondsBehind(int player)
{
    const auto& room = RoomClient::Main();
    const auto sender = room.FindPlayer(player);
    const int ping = room.Ping() + (sender ? std::clamp(ReadProperty<int>(sender->Properties, "Ping"), 0, 1000) : 0);
    return std::min(static_cast<float>(ping) / 2000 + 1 / static_cast<float>(room.StatesPerSecond()), MostSeconds);
}
}

/// Only along the ground: who jumps comes down again.
Vec2 Foresight::Foresee(Vec2 told)
{
    const float speed = (told.x - std::exchange(m_ToldX, told.x)) * static_cast<float>(RoomClient::Main().StatesPerSecond());
    return std::abs(speed) <= Fastest ? told + Vec2{speed * SecondsBehind(Get<NetworkIdentity>()->Owner()), 0} : told;
}
}
