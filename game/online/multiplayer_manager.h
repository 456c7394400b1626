#pragma once

#include "engine/room/room_client.h"
#include "game/online/chat.h"

#include <string>

namespace Korvane::Multiplayer {
enum class ForceDisconnectedReason : int32_t { HostLeft = 0 };

/// The player's time online.
class MultiplayerManager {
public:
    static bool IsMultiplayer()
    {
        const auto& room = RoomClient::Main();
        return !room.IsOffline() && room.IsConnected() && room.IsInRoom();
    }
    static Chat::ChatEvent& OnMessageReceived()
    {
        static Chat::ChatEvent event;
        return event;
    }
    static void SendChatMessage(Chat::MessageType type, const std::string& text)
    {
        RoomClient::Main().SendEvent(3, {static_cast<int>(type), text}, To::All);
    }

    inline static bool ForceDisconnected = false;
    inline static Multiplayer::ForceDisconnectedReason ForceDisconnectedReason = ForceDisconnectedReason::HostLeft;
};
}
