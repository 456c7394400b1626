#pragma once

#include "engine/core/event.h"
#include "engine/room/value.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class NetworkIdentity;

/// Somebody in the room. Numbers count from 1 in the order of joining.
struct RoomPlayer {
    int Number = 0;
    std::string Nickname;
    PropertyTable Properties;
};

struct RoomSettings {
    int MaxPlayers = 0;    // 0: as many as the server allows
    bool IsOpen = true;
    bool IsVisible = true;
    std::string Password;    // tested by the server, never listed
    PropertyTable Properties;
    std::vector<std::string> LobbyKeys;    // the properties that the room list shows
};

/// A room as the lobby lists it.
struct RoomInfo {
    std::string Name;
    int Players = 0;
    int MaxPlayers = 0;
    bool IsOpen = true;
    bool IsRemoved = false;
    PropertyTable Properties;
};

enum class To : uint8_t { All, Others, Master };

/// What a server refused, with its text.
struct RoomError {
    int Code = 0;
    std::string Text;
};

/// What happens to a client, told between frames, never inside the call that causes it.
struct RoomEvents {
    Event<> Connected;
    Event<const std::string&> Disconnected;    // the cause's name
    Event<> JoinedLobby;
    Event<const std::vector<RoomInfo>&> RoomList;    // what changed since the last one
    Event<> RoomCreated;
    Event<const RoomError&> CreateFailed;
    Event<> JoinedRoom;
    Event<const RoomError&> JoinFailed;
    Event<> LeftRoom;
    Event<const RoomPlayer&> PlayerEntered;
    Event<const RoomPlayer&> PlayerLeft;    // before the leaver's objects go
    Event<const PropertyTable&> RoomPropertiesChanged;
    Event<const RoomPlayer&, const PropertyTable&> PlayerPropertiesChanged;
    Event<const RoomPlayer&> MasterChanged;
    Event<uint8_t, const ValueList&, int> Custom;    // code, payload, the sender's number
};

/// One player's end of a room. Single play is an offline room of one, whose player is master: everything works there
/// and takes effect at once. The program has one main client; tests hold several.
class RoomClient {
public:
    RoomClient();
    ~RoomClient();
    RoomClient(const RoomClient&) = delete;

    /// The client that the scene's objects belong to.
    static RoomClient& Main();

    RoomEvents On;

    // Connection.
    bool IsOffline() const { return m_IsOffline; }
    void SetOffline(bool offline);
    bool IsConnected() const { return m_IsOffline; }
    void Disconnect();

    // The room. Offline, creating one needs no name.
    bool IsInRoom() const { return m_Room.has_value(); }
    void CreateRoom(std::string name = {}, RoomSettings settings = {});
    void LeaveRoom();
    const std::string& RoomName() const { return m_RoomName; }
    const RoomSettings& Room() const { return *m_Room; }
    void SetRoomProperties(const PropertyTable& changed);

    // Players, by their numbers. The local player and his properties outlast the room.
    const RoomPlayer& LocalPlayer() const { return m_LocalPlayer; }
    std::vector<RoomPlayer> Players() const;
    std::optional<RoomPlayer> FindPlayer(int number) const;
    int PlayerCount() const { return IsInRoom() ? 1 : 0; }
    /// Outside a room, everybody is his own master.
    int MasterNumber() const { return m_LocalPlayer.Number; }
    bool IsMaster() const { return IsInRoom() && MasterNumber() == m_LocalPlayer.Number; }
    void SetNickname(std::string nickname) { m_LocalPlayer.Nickname = std::move(nickname); }
    void SetPlayerProperties(const PropertyTable& changed);

    // Messages.
    /// Reaches its receivers between frames, the sender too where `to` names him.
    void SendEvent(uint8_t code, ValueList payload, To to);
    void SendEvent(uint8_t code, ValueList payload, int player);
    /// Off while a scene loads: everything is kept in order and nothing dropped.
    void SetDelivery(bool delivers) { m_Delivers = delivers; }
    /// State streams a second.
    int StatesPerSecond() const { return 10; }

    // Objects.
    int AllocateId();

    /// For the frame loop: hands out what has arrived.
    void Deliver();

private:
    void Tell(std::function<void()> message) { m_Arrived.push_back(std::move(message)); }

    bool m_IsOffline = false;
    bool m_Delivers = true;
    std::string m_RoomName;
    std::optional<RoomSettings> m_Room;
    RoomPlayer m_LocalPlayer;
    std::deque<std::function<void()>> m_Arrived;
    int m_NextId = 1;
};
