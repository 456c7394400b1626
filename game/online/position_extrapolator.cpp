#include "game/online/position_extrapolator.h"

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"
#include "game/online/properties.h"

#include <algorithm>

namespace Korvane::Multiplayer {
namespace {
constexpr float MaxSecondsAhead = 0.2f;    // after a longer time, the player may have turned round
constexpr float MaxSpeed = 12;             // units per second; faster than any character

/// Returns the time from the sending of a position until this machine receives the next one.
float SecondsToExtrapolate(int player)
{
    const auto& room = RoomClient::Main();
    const auto* sender = room.FindPlayer(player);
    const int senderPing = sender ? std::clamp(ReadProperty<int>(sender->Properties, "Ping"), 0, 1000) : 0;
    const float travelSeconds = static_cast<float>(room.Ping() + senderPing) / 2000;    // a ping is the time for both ways, in ms
    const float secondsUntilNext = 1 / static_cast<float>(room.StatesPerSecond());
    return std::min(travelSeconds + secondsUntilNext, MaxSecondsAhead);
}
}

/// Changes only the horizontal position, because a jumping player soon comes down again.
Vec2 PositionExtrapolator::Extrapolate(Vec2 received)
{
    const float distance = received.x - m_LastReceivedX;
    m_LastReceivedX = received.x;
    const float speed = distance * static_cast<float>(RoomClient::Main().StatesPerSecond());
    if (std::abs(speed) <= MaxSpeed)    // otherwise the character was teleported
        received.x += speed * SecondsToExtrapolate(Get<NetworkIdentity>()->Owner());
    return received;
}
}
