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
struct Told;
}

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
    Event<uint8_t, const ValueList&, int> Custom;      // code, payload, the sender's number
    Event<RoomNews, const ValueList&, int> Objects;    // for `NetworkObjects`: the rest of what players tell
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

    // Connection. One to a server is made and lost between frames: `On` tells.
    bool IsOffline() const { return m_IsOffline; }
    void SetOffline(bool offline);
    /// The address is "HOST:PORT#FINGERPRINT"; players of other games and versions are never met.
    void Connect(std::string_view address, const std::string& gameAndVersion);
    bool IsConnected() const { return m_IsOffline || m_IsWelcome; }
    void Disconnect();
    const std::string& Region() const { return m_Region; }
    /// Milliseconds there and back, as it is most of the time; 0 until it is known.
    int Ping() const { return m_Ping; }
    int PlayersOnline() const { return m_PlayersOnline; }

    // The lobby: `On.RoomList` tells all rooms first, then what changes.
    void JoinLobby();
    void LeaveLobby();

    // The room. Offline, creating one needs no name.
    bool IsInRoom() const { return m_Room.has_value(); }
    void CreateRoom(std::string name = {}, RoomSettings settings = {});
    void JoinRoom(std::string name, std::string password = {});
    /// Takes effect at once.
    void LeaveRoom();
    const std::string& RoomName() const { return m_RoomName; }
    const RoomSettings& Room() const { return *m_Room; }
    void SetRoomProperties(const PropertyTable& changed) { ChangeRoom({.Properties = changed}); }
    /// The master's right, as is the next.
    void ChangeRoom(const RoomChange& change);
    /// Ends his connection. Returns whether that was asked for.
    bool ClosePlayer(int number);
    /// Machines that never come into a room whose master this player is. Known to the server only.
    void KeepOut(std::vector<std::string> devices);

    // Players, by their numbers. The local player and his properties outlast the room.
    const RoomPlayer& LocalPlayer() const { return m_LocalPlayer; }
    // Who keeps one for later copies him: he may leave between frames.
    std::vector<std::reference_wrapper<const RoomPlayer>> Players() const;
    const RoomPlayer* FindPlayer(int number) const;
    int PlayerCount() const { return IsInRoom() ? static_cast<int>(m_Others.size()) + 1 : 0; }
    /// Outside a room, everybody is his own master.
    int MasterNumber() const { return IsInRoom() ? m_Master : m_LocalPlayer.Number; }
    bool IsMaster() const { return IsInRoom() && MasterNumber() == m_LocalPlayer.Number; }
    void SetNickname(std::string nickname);
    /// What tells this machine from others, before it connects.
    void SetDevice(std::string id) { m_LocalPlayer.Device = std::move(id); }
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
    /// The player who gave this id away; 0 for what stands in the scene.
    static int IssuerOf(int id);
    /// Tells the others what happened to an object; alone, nobody is told.
    void TellOthers(RoomNews news, const ValueList& values) { Send(news, values, Receivers(To::Others)); }
    void Send(RoomNews news, const ValueList& values, int receivers);

    // For the frame loop.
    /// Hands out what has arrived.
    void Deliver();
    /// Sends what was said since.
    void Flush();

private:
    void Tell(std::function<void()> message) { m_Arrived.push_back(std::move(message)); }
    template <class Message>
    void Write(const Message& message);
    void Read();
    void KeepAlive();
    void Lose(const std::string& cause);
    void EndRoom();
    RoomPlayer* FindOther(int number);
    RoomPlayer CopyOf(int number) const;

    // What a server says, acted on when it is handed out.
    void Hear(const ToClient::Pong& pong);
    void Hear(const ToClient::Welcome& welcome);
    void Hear(const ToClient::Rooms& rooms);
    void Hear(const ToClient::Refused& refused);
    void Hear(const ToClient::Joined& joined);
    void Hear(const ToClient::Left&);
    void Hear(const ToClient::PlayerEntered& entered);
    void Hear(const ToClient::PlayerLeft& left);
    void Hear(const ToClient::PlayerChanged& change);
    void Hear(const ToClient::DeviceKnown& known);
    void Hear(const ToClient::RoomChanged& changed);
    void Hear(const ToClient::Told& told);

    bool m_IsOffline = false;
    bool m_IsWelcome = false;
    bool m_Delivers = true;
    std::unique_ptr<Link> m_Link;
    std::string m_Game;
    std::string m_Region;
    std::deque<int> m_Pings;    // the last ones, oldest first
    int m_Ping = 0, m_PlayersOnline = 0;
    double m_LookedAt = 0, m_PingedAt = 0;    // seconds of the machine's clock
    double m_Silence = 0;                     // seconds since the server's last word

    std::string m_RoomName;
    std::optional<RoomSettings> m_Room;
    RoomPlayer m_LocalPlayer;
    std::vector<RoomPlayer> m_Others;
    int m_Master = 1;
    std::deque<std::function<void()>> m_Arrived;
    int m_LastId = 0;
};
