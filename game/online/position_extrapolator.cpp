#include "game/online/position_extrapolator.h"

#include "engine/room/network_identity.h"
#include "engine/room/room_client.h"
#include "game/online/properties.h"

#include <algorithm>

namespace Korvane::Multiplayer {
namespace {
constexpr float MaxSecondsAhead = 0.2f;    // after a longer time, the player may have turned round
constexpr float MaxSpeed = 12;             // units per second; faster than any character

/// Returns how many seconds old the player's last received position is when the next one arrives, but at most `MaxSecondsAhead`.
float SecondsToExtrapolate(int player)
{
    const auto& room = RoomClient::Main();
    const auto* sender = room.FindPlayer(player);
    const int senderPing = sender ? std::clamp(ReadProperty<int>(sender->Properties, "Ping"), 0, 1000) : 0;
    // A position travels one way to the server and one way from there, but a ping is the time for both ways.
    constexpr int MillisecondsPerSecond = 1000, WaysPerPing = 2;
    const float travelSeconds = static_cast<float>(room.Ping() + senderPing) / (MillisecondsPerSecond * WaysPerPing);
    const float secondsUntilNext = 1 / static_cast<float>(room.StatesPerSecond());
    return std::min(travelSeconds + secondsUntilNext, MaxSecondsAhead);
}
}

/// Returns the position where the character will probably be when the next position arrives. Extrapolates only x, because a jumping
/// character soon comes down again.
Vec2 PositionExtrapolator::Extrapolate(Vec2 received)
{
    const float distance = received.x - m_LastReceivedX;
    m_LastReceivedX = received.x;
    const float speed = distance * static_cast<float>(RoomClient::Main().StatesPerSecond());
    const bool hasWalked = std::abs(speed) <= MaxSpeed;    // otherwise, the character was teleported
    if (hasWalked)
        received.x += speed * SecondsToExtrapolate(Get<NetworkIdentity>()->Owner());
    return received;
}
}
