#include "engine/room/room_client.h"

#include "engine/core/guard.h"
#include "engine/core/utf8.h"
#include "engine/room/link.h"
#include "engine/room/messages.h"
#include "engine/room/network_objects.h"

#include <climits>

namespace {
// Each player has a range of this many network ids: player 1 those from `IdsPerPlayer`, player 2 those from 2 * `IdsPerPlayer`, and so on.
// Lower ids belong to objects that are placed in scenes.
constexpr int IdsPerPlayer = 1 << 23;
static_assert(MaxPlayerNumber < INT_MAX / IdsPerPlayer);    // so that all ids fit into an `int`

constexpr size_t MaxFrameBytes = 4 * 1024 * 1024;
constexpr size_t MaxServerTextLength = 200;    // characters; longer texts from the server, such as its region, are cut off

constexpr size_t PingsForMedian = 5;
constexpr double FirstPingInterval = 0.3;    // seconds between two pings, until `PingsForMedian` were measured
constexpr double PingInterval = 2;           // seconds between two pings after that
constexpr double MaxPingSeconds = 60;        // longer pings are ignored

constexpr double MaxSilentSeconds = 20;       // after this time without a message, the server counts as lost
constexpr double MaxSecondsPerCheck = 0.5;    // a longer time between two checks counts as only this much silence: this program was busy

template <class T, class... Types>
constexpr bool IsAnyOf = (... || std::is_same_v<T, Types>);

/// Whether the client handles a message as soon as it is read. All other messages first wait in `m_DeliveryQueue`. For a `Pong`, this time
/// would wrongly count as a part of the ping.
template <class Message>
constexpr bool IsUrgent = IsAnyOf<Message, ToClient::Goodbye, ToClient::Pong>;

/// Whether the client handles a message outside a room, too. All other messages are about the player's room. They are ignored if they
/// arrive after the player has left it.
template <class Message>
constexpr bool IsValidOutsideRoom =
    IsUrgent<Message> || IsAnyOf<Message, ToClient::Welcome, ToClient::Rooms, ToClient::Refused, ToClient::Joined, ToClient::Left>;
}

RoomClient::RoomClient() { m_LocalPlayer.Number = 1; }
RoomClient::~RoomClient() = default;

RoomClient& RoomClient::Main()
{
    struct MainClient : RoomClient {
        MainClient() { On.ObjectMessage.Add(&NetworkObjects::HandleMessage); }
    };
    static MainClient client;
    return client;
}

/// Switches between rooms on a server and offline rooms, which only the local player can enter.
void RoomClient::SetOffline(bool offline)
{
    if (m_IsOffline == offline)
        return;
    if (offline)
        Disconnect();    // from the server
    else
        LeaveRoom();    // the offline room
    m_IsOffline = offline;
    if (offline)
        RunLater([this] { On.Connected.Raise(); });    // in the next frame, as if a server had answered
}

/// Begins to connect to a server. `Deliver` reports the result later, by `On.Connected` or `On.Disconnected`, even if the address is wrong.
void RoomClient::Connect(std::string_view address, const std::string& gameAndVersion)
{
    Disconnect();
    try {
        m_Link = Link::Connect(ServerAddress(address), MaxFrameBytes);
    } catch (const std::exception& error) {
        EndConnection(error.what());
        return;
    }
    m_SilentSeconds = 0;
    m_MeasuredPings.clear();
    m_Ping = 0;
    m_LastCheckAt = Time::ClockNow();
    m_LastPingAt = m_LastCheckAt;
    const auto& device = m_LocalPlayer.Device;    // sent separately, because `RoomPlayer::Fields` leaves it out
    // The message waits in the queue of `m_Link` until the connection is open.
    SendToServer(ToServer::Hello{.Game = gameAndVersion, .Player = m_LocalPlayer, .Device = device});
}

/// Leaves the server, or ends the offline mode. Doesn't raise `On.LeftRoom`.
void RoomClient::Disconnect()
{
    if (m_Link) {
        try {
            m_Link->Flush();
            m_Link->Close();
        } catch (const std::exception&) {
            // The connection was lost before.
        }
        m_DeliveryQueue.clear();                // the server's messages don't matter any more
        EndConnection(DisconnectedByClient);    // adds `On.Disconnected` to the queue
    }
    ClearRoom();
    m_IsOffline = false;
}

/// Closes the connection. `On.Disconnected` is raised later, by `Deliver`.
void RoomClient::EndConnection(const std::string& cause)
{
    m_Link.reset();
    m_IsAccepted = false;
    RunLater([this, cause] {
        const bool mayBeInNewRoom = m_Link != nullptr || m_IsOffline;    // connected again, or offline now
        if (!mayBeInNewRoom)
            ClearRoom();
        On.Disconnected.Raise(cause);
    });
}

template <class Message>
void RoomClient::SendToServer(const Message& message)
{
    if (m_Link)
        m_Link->Send(std::make_shared<const std::string>(ToFrame(message)));
}

void RoomClient::JoinLobby()
{
    SendToServer(ToServer::WatchLobby{.Watches = true});
    if (m_IsOffline)
        RunLater([this] { On.JoinedLobby.Raise(); });
}

void RoomClient::LeaveLobby() { SendToServer(ToServer::WatchLobby{.Watches = false}); }

/// Creates a room on the server or, in the offline mode, on this machine. The local player enters it.
void RoomClient::CreateRoom(std::string name, RoomSettings settings)
{
    if (!IsConnected())
        throw Error("A room can't be created without a connection");
    if (IsInRoom())
        throw Error("The client is in a room already");
    if (m_Link) {
        SendToServer(ToServer::CreateRoom{std::move(name), std::move(settings)});    // the server answers with `Joined` or `Refused`
        return;
    }
    // An offline room needs no server, so the local player enters it immediately and is its master.
    m_RoomName = std::move(name);
    m_Room = std::move(settings);
    m_LocalPlayer.Number = 1;
    m_Master = m_LocalPlayer.Number;
    RunLater([this] { On.RoomCreated.Raise(); });
    RunLater([this] { On.JoinedRoom.Raise(); });
}

void RoomClient::JoinRoom(std::string name, std::string password)
{
    if (!m_IsAccepted)
        throw Error("A room can't be joined without a server");
    if (IsInRoom())
        throw Error("The client is in a room already");
    SendToServer(ToServer::JoinRoom{std::move(name), std::move(password)});
}

void RoomClient::LeaveRoom()
{
    if (!IsInRoom())
        return;
    ClearRoom();
    if (m_Link)
        SendToServer(ToServer::LeaveRoom{});    // the server answers with `Left`, which raises `On.LeftRoom`
    else                                        // an offline room, without a server that could answer
        RunLater([this] { On.LeftRoom.Raise(); });
}

void RoomClient::ClearRoom()
{
    m_Room.reset();
    m_RoomName.clear();
    m_RemotePlayers.clear();
}

void RoomClient::ChangeRoom(const RoomChange& change)
{
    if (!IsInRoom())
        throw Error("A room can only be changed by a player in it");
    if (!IsMaster())
        throw Error("Only the master can change the room");
    change.ApplyTo(*m_Room);    // changes this machine's copy immediately, without waiting for the server
    if (m_Link)
        SendToServer(ToServer::ChangeRoom{change});    // the server answers all players, including this one, with `RoomChanged`
    else                                               // an offline room: this replaces the server's answer
        RunLater([this, changed = change.Properties] { On.RoomPropertiesChanged.Raise(changed); });
}

bool RoomClient::KickPlayer(int number)
{
    if (!IsMaster() || number == m_LocalPlayer.Number || !FindPlayer(number))
        return false;
    SendToServer(ToServer::KickPlayer{number});
    return true;
}

void RoomClient::SetBannedDevices(std::vector<std::string> devices) { SendToServer(ToServer::BanDevices{std::move(devices)}); }

std::vector<std::reference_wrapper<const RoomPlayer>> RoomClient::Players() const
{
    if (!IsInRoom())
        return {};
    std::vector<std::reference_wrapper<const RoomPlayer>> players(m_RemotePlayers.begin(), m_RemotePlayers.end());
    players.emplace_back(m_LocalPlayer);
    std::ranges::sort(players, {}, [](const RoomPlayer& player) { return player.Number; });
    return players;
}

const RoomPlayer* RoomClient::FindPlayer(int number) const
{
    if (number == m_LocalPlayer.Number)
        return &m_LocalPlayer;
    const auto found = std::ranges::find(m_RemotePlayers, number, &RoomPlayer::Number);
    return found == m_RemotePlayers.end() ? nullptr : &*found;
}

/// Returns a copy for the listeners of an event. It stays valid even if one of them calls `LeaveRoom`, which deletes the other players. For
/// an unknown player, only the number is set.
RoomPlayer RoomClient::CopyOfPlayer(int number) const
{
    const auto* player = FindPlayer(number);
    return player ? *player : RoomPlayer{number, {}, {}};
}

RoomPlayer* RoomClient::FindRemotePlayer(int number)
{
    const auto found = std::ranges::find(m_RemotePlayers, number, &RoomPlayer::Number);
    return found == m_RemotePlayers.end() ? nullptr : &*found;
}

void RoomClient::SetNickname(std::string nickname)
{
    m_LocalPlayer.Nickname = std::move(nickname);
    SendToServer(ToServer::ChangePlayer{.Nickname = m_LocalPlayer.Nickname, .Changed = {}});
}

void RoomClient::SetPlayerProperties(const PropertyTable& changed)
{
    Merge(m_LocalPlayer.Properties, changed);
    if (m_Link)
        SendToServer(ToServer::ChangePlayer{.Nickname = m_LocalPlayer.Nickname, .Changed = changed});
    else if (IsInRoom())
        RunLater([this, changed] { On.PlayerPropertiesChanged.Raise(m_LocalPlayer, changed); });
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, To to)
{
    if (m_Link)
        Send(PeerMessage::Custom, {code, std::move(payload)}, ReceiverCode(to));
    else if (to != To::Others)    // in an offline room, the local player is the only receiver
        SendEvent(code, std::move(payload), m_LocalPlayer.Number);
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, int player)
{
    if (m_Link)
        Send(PeerMessage::Custom, {code, std::move(payload)}, player);
    else if (IsInRoom() && player == m_LocalPlayer.Number)
        RunLater([this, code, payload = std::move(payload)] { On.Custom.Raise(code, payload, m_LocalPlayer.Number); });
}

/// Sends a message to players in the room. `receivers` is one player's number, or stands for a group, such as `ReceiverCode(To::Others)`.
void RoomClient::Send(PeerMessage kind, const ValueList& values, int receivers)
{
    if (!m_Link || !IsInRoom())
        return;
    WireWriter body;
    body.Write(ToServer::Relay::Kind);    // tells the server to pass the message on
    body.Write(ToServer::Relay{.MessageKind = kind, .Receivers = receivers});
    body.Write(values);
    const std::string bytes = body.Take();
    WireWriter frame;
    frame.Write(static_cast<uint32_t>(bytes.size()));
    frame.Append(bytes);

    // A message with states has those of all this player's objects, so it replaces an older one in the queue.
    constexpr int StatesTopic = 1;
    const int topic = kind == PeerMessage::States ? StatesTopic : Link::NoTopic;
    m_Link->Send(std::make_shared<const std::string>(frame.Take()), topic);
}

int RoomClient::AllocateId()
{
    // Counts from 1 to the end of the player's range of ids, then begins again at 1.
    m_LastIdOffset = m_LastIdOffset % (IdsPerPlayer - 1) + 1;
    return m_LocalPlayer.Number * IdsPerPlayer + m_LastIdOffset;
}

int RoomClient::CreatorOf(int id) { return id / IdsPerPlayer; }

/// Receives messages and raises their events. While the delivery is off, the events wait.
void RoomClient::Deliver()
{
    if (m_Link)
        ReadMessages();    // even while the delivery is off, because the server disconnects clients that don't read
    const size_t count = m_DeliveryQueue.size();    // actions that are added meanwhile wait for the next frame
    for (size_t i = 0; i < count; ++i) {
        if (!m_IsDeliveryOn || m_DeliveryQueue.empty())
            return;    // an action may have turned the delivery off or cleared the queue
        const auto action = std::move(m_DeliveryQueue.front());
        m_DeliveryQueue.pop_front();
        RunOrLogError("a message of the room", action);
    }
}

/// Reads the messages that have arrived, and keeps the connection alive. Only `Goodbye` and `Pong` are handled now, all others by
/// `Deliver`.
void RoomClient::ReadMessages()
{
    try {
        m_Link->Receive([this](std::string_view encodedMessage) {
            m_SilentSeconds = 0;
            HandleOrQueue(encodedMessage);
        });
        KeepAlive();
    } catch (const std::exception& error) {
        Log::Warning(std::string("Disconnected from the room server: ") + error.what());
        EndConnection(error.what());
    }
}

/// Handles an urgent message immediately, and queues all others for `Deliver`. A message that can't be read is ignored if another player
/// has sent it. From the server, it is an error.
void RoomClient::HandleOrQueue(std::string_view encodedMessage)
{
    try {
        ToClient::Messages::Read(encodedMessage, [this]<class Message>(const Message& message) {
            if constexpr (IsUrgent<Message>)
                Handle(message);
            else
                RunLater([this, message] {
                    const bool isStillValid = IsValidOutsideRoom<Message> || IsInRoom();    // the player may have left the room since
                    if (isStillValid)
                        Handle(message);
                });
        });
    } catch (const Error& error) {
        const bool isFromPlayer = !encodedMessage.empty() && static_cast<uint8_t>(encodedMessage.front()) == ToClient::Relayed::Kind;
        if (!isFromPlayer)
            throw;
        Log::Warning(std::string("Ignored an invalid message of another player: ") + error.what());
    }
}

/// Called after each reading, even if nothing has arrived. Sends the server a ping from time to time. Raises an error if the server hasn't
/// sent anything for too long.
void RoomClient::KeepAlive()
{
    const double now = Time::ClockNow();
    const double secondsSinceLastCheck = now - m_LastCheckAt;
    m_LastCheckAt = now;
    m_SilentSeconds += std::min(secondsSinceLastCheck, MaxSecondsPerCheck);    // a longer time only means that this program was busy
    if (m_SilentSeconds > MaxSilentSeconds)
        throw Error("The server is silent");

    const double interval = m_MeasuredPings.size() < PingsForMedian ? FirstPingInterval : PingInterval;
    const bool isPingDue = now - m_LastPingAt >= interval;
    if (m_Link->IsReady() && isPingDue) {
        m_LastPingAt = now;
        SendToServer(ToServer::Ping{.SentAt = now});
    }
}

void RoomClient::Flush()
{
    if (!m_Link)
        return;
    try {
        m_Link->Flush();
    } catch (const std::exception&) {
        // The server's last messages can still be read. `ReadMessages` then notices that the connection has ended.
    }
}

/// The server closes the connection after this message.
void RoomClient::Handle(const ToClient::Goodbye& goodbye)
{
    throw Error(std::string(FirstCharacters(goodbye.Cause, MaxServerTextLength)));    // `ReadMessages` ends the connection
}

/// Measures the ping with the server's answer to a `Ping`. `m_Ping` is the median of the last measurements, because single ones vary.
void RoomClient::Handle(const ToClient::Pong& pong)
{
    m_PlayersOnline = pong.PlayersOnline;
    const double seconds = Time::ClockNow() - pong.SentAt;
    const bool isPossible = seconds >= 0 && seconds < MaxPingSeconds;    // a hostile server may send any time, even NaN
    if (!isPossible)
        return;
    constexpr int MinPing = 1;    // ms; 0 would mean that the ping isn't known
    m_MeasuredPings.push_back(std::max(static_cast<int>(seconds * 1000), MinPing));
    if (m_MeasuredPings.size() > PingsForMedian)
        m_MeasuredPings.pop_front();
    auto sorted = m_MeasuredPings;
    std::ranges::sort(sorted);
    m_Ping = sorted[sorted.size() / 2];
}

void RoomClient::Handle(const ToClient::Welcome& welcome)
{
    m_IsAccepted = m_Link != nullptr;
    m_Region = FirstCharacters(welcome.Region, MaxServerTextLength);
    m_PlayersOnline = welcome.PlayersOnline;
    On.Connected.Raise();
}

void RoomClient::Handle(const ToClient::Rooms& rooms)
{
    if (rooms.IsFirst)
        On.JoinedLobby.Raise();
    On.RoomList.Raise(rooms.Changed);
}

void RoomClient::Handle(const ToClient::Refused& refused)
{
    if (refused.WasCreating)
        On.CreateFailed.Raise(refused.Cause);
    else
        On.JoinFailed.Raise(refused.Cause);
}

void RoomClient::Handle(const ToClient::Left&) { On.LeftRoom.Raise(); }

void RoomClient::Handle(const ToClient::Joined& joined)
{
    m_RoomName = joined.Name;
    m_Room = joined.Settings;
    m_Master = joined.Master;
    m_LocalPlayer.Number = joined.Number;
    m_RemotePlayers = joined.Players;
    // The server's list includes the local player.
    std::erase_if(m_RemotePlayers, [&](const auto& player) { return player.Number == joined.Number; });
    if (joined.IsNew)
        On.RoomCreated.Raise();
    On.JoinedRoom.Raise();
}

void RoomClient::Handle(const ToClient::PlayerEntered& entered)
{
    m_RemotePlayers.push_back(entered.Player);
    On.PlayerEntered.Raise(entered.Player);
}

void RoomClient::Handle(const ToClient::PlayerLeft& left)
{
    const auto leaver = CopyOfPlayer(left.Number);
    On.PlayerLeft.Raise(leaver);
    On.ObjectMessage.Raise(PeerMessage::OwnerLeft, {}, leaver.Number);    // `NetworkObjects` removes the player's objects
    // The player is only removed now, so that listeners of these events still find the player in the room.
    std::erase_if(m_RemotePlayers, [&](const auto& player) { return player.Number == leaver.Number; });
    if (m_Master != left.Master) {
        m_Master = left.Master;
        On.MasterChanged.Raise(CopyOfPlayer(m_Master));
    }
}

void RoomClient::Handle(const ToClient::PlayerChanged& change)
{
    if (!FindPlayer(change.Number))    // the player has left the room
        return;
    if (auto* remotePlayer = FindRemotePlayer(change.Number)) {    // the local player has these properties already
        remotePlayer->Nickname = change.Nickname;
        Merge(remotePlayer->Properties, change.Changed);
    }
    const RoomPlayer player = CopyOfPlayer(change.Number);    // a listener may leave the room, which clears the list of players
    On.PlayerPropertiesChanged.Raise(player, change.Changed);
}

void RoomClient::Handle(const ToClient::DeviceKnown& known)
{
    if (auto* player = FindRemotePlayer(known.Number))
        player->Device = known.Device;
}

void RoomClient::Handle(const ToClient::RoomChanged& changed)
{
    if (!IsMaster())    // on the master's machine, `ChangeRoom` has already done this
        changed.Change.ApplyTo(*m_Room);
    On.RoomPropertiesChanged.Raise(changed.Change.Properties);
}

void RoomClient::Handle(const ToClient::Relayed& relayed)
{
    if (relayed.MessageKind != PeerMessage::Custom)
        On.ObjectMessage.Raise(relayed.MessageKind, relayed.Values, relayed.Sender);
    else if (relayed.Values.size() == 2)    // code and payload, as `SendEvent` has sent them
        On.Custom.Raise(relayed.Values[0].As<uint8_t>(), relayed.Values[1].As<ValueList>(), relayed.Sender);
}
