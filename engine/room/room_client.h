#pragma once

#include "engine/core/event.h"
#include "engine/room/room_info.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class Link;
namespace ToClient {
struct Goodbye;
struct Pong;
struct Welcome;
struct Rooms;
struct Refused;
struct Joined;
struct Left;
struct PlayerEntered;
struct PlayerLeft;
struct PlayerChanged;
struct DeviceKnown;
struct RoomChanged;
struct Relayed;
}

/// The events of a `RoomClient`. They are raised by `RoomClient::Deliver`, never inside the call that causes them.
struct RoomEvents {
    Event<> Connected;
    Event<const std::string&> Disconnected;    // the cause: a text of the server, such as those in `ClosingCause`, or of this program
    Event<> JoinedLobby;
    Event<const std::vector<RoomInfo>&> RoomList;    // first all rooms, later only those that have changed
    Event<> RoomCreated;
    Event<const RoomError&> CreateFailed;
    Event<> JoinedRoom;
    Event<const RoomError&> JoinFailed;
    Event<> LeftRoom;
    Event<const RoomPlayer&> PlayerEntered;
    Event<const RoomPlayer&> PlayerLeft;                                       // the player's objects still exist
    Event<const PropertyTable&> RoomPropertiesChanged;                         // the table only has the changed properties
    Event<const RoomPlayer&, const PropertyTable&> PlayerPropertiesChanged;    // the table only has the changed properties
    Event<const RoomPlayer&> MasterChanged;
    Event<uint8_t, const ValueList&, int> Custom;               // for `SendEvent`: code, payload, the sender's number
    Event<PeerMessage, const ValueList&, int> ObjectMessage;    // messages for `NetworkObjects`: kind, values, the sender's number
};

/// Connects a player to a room server and to the other players in a room. Single play uses an offline room with one player, who is its
/// master, so the same game code works there.
class RoomClient {
public:
    RoomClient();
    ~RoomClient();
    RoomClient(const RoomClient&) = delete;

    /// The client that the objects of the scene use. Others can exist besides it, for example to find the fastest server.
    static RoomClient& Main();

    RoomEvents On;

    bool IsOffline() const { return m_IsOffline; }
    /// While the client is offline, it has no server, and `CreateRoom` creates a room for the local player only.
    void SetOffline(bool offline);
    /// Begins to connect to a server. `On.Connected` or `On.Disconnected` reports the result. `address` is the text of a `ServerAddress`.
    /// Only players with the same `gameAndVersion` meet.
    void Connect(std::string_view address, const std::string& gameAndVersion);
    bool IsConnected() const { return m_IsOffline || m_IsAccepted; }
    void Disconnect();
    /// The cause that `On.Disconnected` reports after `Disconnect`.
    static constexpr const char* DisconnectedByClient = "DisconnectByClient";
    const std::string& Region() const { return m_Region; }
    /// The median time that a message needs to the server and back, in milliseconds; 0 until it is known.
    int Ping() const { return m_Ping; }
    /// The number of players on the server who have the same game and version, including the local player.
    int PlayersOnline() const { return m_PlayersOnline; }

    // While the client is in the lobby, `On.RoomList` reports the rooms of the server.
    void JoinLobby();
    void LeaveLobby();

    bool IsInRoom() const { return m_Room.has_value(); }
    /// Creates a room and enters it. An offline room needs no name.
    void CreateRoom(std::string name = {}, RoomSettings settings = {});
    void JoinRoom(std::string name, std::string password = {});
    /// `IsInRoom` is false immediately; `On.LeftRoom` is raised later.
    void LeaveRoom();
    const std::string& RoomName() const { return m_RoomName; }
    const RoomSettings& Room() const { return *m_Room; }
    void SetRoomProperties(const PropertyTable& changed) { ChangeRoom({.Properties = changed}); }
    /// Raises an error if the local player isn't the master.
    void ChangeRoom(const RoomChange& change);
    /// Kicks a player out of the room. Returns false if the local player can't do so, or if there is no such player.
    bool KickPlayer(int number);
    /// Replaces the list of devices that are banned from every room whose master the local player is. `RoomPlayer::Device` names them.
    void SetBannedDevices(std::vector<std::string> devices);

    // The local player exists outside a room too, and keeps the same properties in all rooms.
    const RoomPlayer& LocalPlayer() const { return m_LocalPlayer; }
    /// Returns all players in the order of their numbers. The references are valid until `Deliver` or `LeaveRoom` is called.
    std::vector<std::reference_wrapper<const RoomPlayer>> Players() const;
    /// Returns the player with this number, or null. The pointer is valid until `Deliver` or `LeaveRoom` is called.
    const RoomPlayer* FindPlayer(int number) const;
    int PlayerCount() const { return IsInRoom() ? static_cast<int>(m_RemotePlayers.size()) + 1 : 0; }
    /// The number of the room's master. Outside a room, that of the local player.
    int MasterNumber() const { return IsInRoom() ? m_Master : m_LocalPlayer.Number; }
    /// Whether the local player is the room's master. Outside a room that is false, unlike `NetworkComponent::IsMaster`.
    bool IsMaster() const { return IsInRoom() && MasterNumber() == m_LocalPlayer.Number; }
    void SetNickname(std::string nickname);
    /// Sets the id by which the server recognizes this machine when it is banned. Call it before `Connect`.
    void SetDevice(std::string id) { m_LocalPlayer.Device = std::move(id); }
    void SetPlayerProperties(const PropertyTable& changed);

    /// Raises `On.Custom` on the machines of these players. It is never raised before this function returns.
    void SendEvent(uint8_t code, ValueList payload, To to);
    void SendEvent(uint8_t code, ValueList payload, int player);
    /// While the delivery is off, events aren't raised, but kept in their order. Turn it off while a scene loads.
    void SetEventDelivery(bool isOn) { m_IsDeliveryOn = isOn; }
    /// How often each player's machine sends the states of its objects.
    int StatesPerSecond() const { return 10; }

    /// Returns a new network id for an object that the local player creates.
    int AllocateId();
    /// Returns the number of the player who has created the object with this id; 0 for objects that are placed in the scene.
    static int CreatorOf(int id);
    void SendToOthers(PeerMessage kind, const ValueList& values) { Send(kind, values, ReceiverCode(To::Others)); }
    /// Sends a message through the server. `receivers` is a player's number, or what `ReceiverCode` returns. Does nothing in an offline
    /// room.
    void Send(PeerMessage kind, const ValueList& values, int receivers);

    // The frame loop calls `Deliver` and `Flush` once in each frame.
    /// Receives messages and raises their events.
    void Deliver();
    /// Sends the queued messages.
    void Flush();

private:
    /// Queues an action, such as raising an event. `Deliver` runs it, usually in the next frame.
    void RunLater(std::function<void()> action) { m_DeliveryQueue.push_back(std::move(action)); }
    template <class Message>
    void SendToServer(const Message& message);
    void ReadMessages();
    void HandleOrQueue(std::string_view encodedMessage);
    void KeepAlive();
    void EndConnection(const std::string& cause);
    void ClearRoom();
    RoomPlayer* FindRemotePlayer(int number);
    RoomPlayer CopyOfPlayer(int number) const;

    void Handle(const ToClient::Goodbye& goodbye);
    void Handle(const ToClient::Pong& pong);
    void Handle(const ToClient::Welcome& welcome);
    void Handle(const ToClient::Rooms& rooms);
    void Handle(const ToClient::Refused& refused);
    void Handle(const ToClient::Joined& joined);
    void Handle(const ToClient::Left&);
    void Handle(const ToClient::PlayerEntered& entered);
    void Handle(const ToClient::PlayerLeft& left);
    void Handle(const ToClient::PlayerChanged& change);
    void Handle(const ToClient::DeviceKnown& known);
    void Handle(const ToClient::RoomChanged& changed);
    void Handle(const ToClient::Relayed& relayed);

    bool m_IsOffline = false;
    bool m_IsAccepted = false;    // the server has answered this client's `Hello` with `Welcome`
    bool m_IsDeliveryOn = true;
    std::unique_ptr<Link> m_Link;    // null without a server
    std::string m_Region;
    std::deque<int> m_MeasuredPings;    // the last ones in milliseconds, the oldest first
    int m_Ping = 0;
    int m_PlayersOnline = 0;
    double m_LastCheckAt = 0;      // when `KeepAlive` last ran, on the clock of `Time::ClockNow`
    double m_LastPingAt = 0;       // on the clock of `Time::ClockNow`
    double m_SilentSeconds = 0;    // time since the server's last message

    std::string m_RoomName;
    std::optional<RoomSettings> m_Room;    // empty outside a room
    RoomPlayer m_LocalPlayer;
    std::vector<RoomPlayer> m_RemotePlayers;
    int m_Master = 1;    // player's number
    std::deque<std::function<void()>> m_DeliveryQueue;
    int m_LastIdOffset = 0;    // of the last allocated id, from the beginning of the player's range of ids
};
