#pragma once

#include "engine/core/enum_name.h"
#include "engine/core/event.h"

#include <cstdint>

namespace Korvane::Multiplayer::Chat {
enum class MessageType : int32_t { System = 0, User, Quick };

/// What can be said without typing. It travels as its number, written in digits.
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
    // Notices that nobody writes
    PlayerDead = 100,
    PlayerRespawn,
    PlayerLeft,
    AllyRespawn,
    SentryGunDestroyed,
};

/// Kind, the sender's number, text.
using ChatEvent = Event<MessageType, int, const std::string&>;
}
