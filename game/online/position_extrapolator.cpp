#include "game/online/position_extrapolator.h"

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"
#include "game/online/properties.h"

#include <algorithm>
#include <utility>

namespace Korvane::Multiplayer {
namespace {
constexpr float MaxSecondsAhead = 0.2f;    // later, the player may have turned round
constexpr float MaxSpeed = 12;             // units per second; whoever seems to be faster was teleported

/// The time that a position needs from the player through the server to this machine, plus the time until the next one arrives.
float SecondsToExtrapolate(int player)
{
    const auto& room = RoomClient::Main();
    const auto sender = room.FindPlayer(player);
    const int senderPing = sender ? std::clamp(ReadProperty<int>(sender->Properties, "Ping"), 0, 1000) : 0;
    const float travelSeconds = static_cast<float>(room.Ping() + senderPing) / 2000;    // a ping is the way there and back, in ms
    return std::min(travelSeconds + 1 / static_cast<float>(room.StatesPerSecond()), MaxSecondsAhead);
}
}

/// Only horizontally: a jumping player soon comes down again.
Vec2 PositionExtrapolator::Extrapolate(Vec2 received)
{
    const float distance = received.x - std::exchange(m_LastReceivedX, received.x);
    const float speed = distance * static_cast<float>(RoomClient::Main().StatesPerSecond());
    if (std::abs(speed) <= MaxSpeed)
        received.x += speed * SecondsToExtrapolate(Get<NetworkIdentity>()->Owner());
    return received;
}
}
