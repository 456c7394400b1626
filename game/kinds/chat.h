#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/event.h"

#include <cstdint>

namespace Korvane::Multiplayer::Chat {
enum class MessageType : int32_t { System = 0, User, Quick };

/// A chat message that needs no typing. It is sent as text: its number in decimal digits.
enum class QuickMessageType : uint8_t {
    // Commands
    FollowMe = 0,
    HoldHere,
    NeedHelp,
    Medic,
    NeedAmmo,
    // Responses
    Affirmative = 50,
    Negative,
    Thanks,
    // Notices that the game sends to the other players by itself
    PlayerDead = 100,
    PlayerRespawn,
    // Notices that are never sent: each machine shows them to its own player
    PlayerLeft,
    AllyRespawn,
    SentryGunDestroyed,
};

using ChatEvent = Event<MessageType, int /*senderNumber*/, const std::string& /*text*/>;
}
