#include "engine/room/room_client.h"

#include "engine/core/guard.h"
#include "engine/core/utf8.h"
#include "engine/room/link.h"
#include "engine/room/messages.h"
#include "engine/room/network_objects.h"

#include <climits>

namespace {
// Ids below this belong to objects placed in scenes; each player's own follow in blocks of this size. The last player's
// still fit into an int, and nobody uses up his own in a week.
constexpr int IdsPerPlayer = 1 << 23;
static_assert(HighestPlayerNumber < INT_MAX / IdsPerPlayer);
constexpr size_t LongestFrame = 4 * 1024 * 1024;             // a lobby of many rooms
constexpr double PingSeconds = 2, FirstPingSeconds = 0.3;    // until there are enough to tell a bad moment from a bad line
constexpr size_t KnownPings = 5;
constexpr double LongestPing = 60;       // seconds; no server is worth more patience
constexpr double SilenceSeconds = 20;    // of a server that has gone without a word
constexpr double LongestPause = 0.5;     // between two looks; while a scene loads, nobody listens
constexpr size_t LongestWord = 200;      // characters of what a server says of itself, which the player reads

template <class T, class... Others>
constexpr bool IsAnyOf = (... || std::is_same_v<T, Others>);

/// Also heard outside a room. All else may have been on its way when this player left his.
template <class Message>
constexpr bool IsOfServer = IsAnyOf<Message, ToClient::Welcome, ToClient::Rooms, ToClient::Refused, ToClient::Joined, ToClient::Left>;

}

RoomClient::RoomClient() { m_LocalPlayer.Number = 1; }
RoomClient::~RoomClient() = default;

RoomClient& RoomClient::Main()
{
    struct MainClient : RoomClient {
        MainClient() { On.Objects.Add(&NetworkObjects::Hear); }
    };
    static MainClient client;
    return client;
}

void RoomClient::SetOffline(bool offline)
{
    if (m_IsOffline == offline)
        return;
    if (offline)
        Disconnect();
    else
        LeaveRoom();
    m_IsOffline = offline;
    if (offline)
        Tell([this] { On.Connected.Raise(); });
}

void RoomClient::Connect(std::string_view address, const std::string& gameAndVersion)
{
    Disconnect();
    try {
        m_Link = Link::Connect(ServerAddress(address), LongestFrame);
    } catch (const std::exception& error) {
        return Lose(error.what());
    }
    m_Silence = 0;
    m_Pings.clear();
    m_Ping = 0;
    m_LookedAt = m_PingedAt = Time::ClockNow();
    m_Game = gameAndVersion;
    Write(ToServer::Hello{.Game = m_Game, .Player = m_LocalPlayer, .Device = m_LocalPlayer.Device});
}

void RoomClient::Disconnect()
{
    if (m_Link) {
        try {
            m_Link->Flush();
            m_Link->Close();
        } catch (const std::exception&) {
            // It was lost already.
        }
        m_Arrived.clear();    // nothing of this server matters any more
        Lose("DisconnectByClient");
    }
    EndRoom();
    m_IsOffline = false;
}

void RoomClient::Lose(const std::string& cause)
{
    m_Link.reset();
    m_IsWelcome = false;
    Tell([this, cause] {
        if (!m_Link)
            EndRoom();
        On.Disconnected.Raise(cause);
    });
}

template <class Message>
void RoomClient::Write(const Message& message)
{
    if (m_Link)
        m_Link->Send(std::make_shared<const std::string>(ToFrame(message)));
}

void RoomClient::JoinLobby()
{
    Write(ToServer::WatchLobby{true});
    if (m_IsOffline)
        Tell([this] { On.JoinedLobby.Raise(); });
}

void RoomClient::LeaveLobby() { Write(ToServer::WatchLobby{false}); }

void RoomClient::CreateRoom(std::string name, RoomSettings settings)
{
    if (!IsConnected())
        throw Error("A room can't be created without a connection");
    if (IsInRoom())
        throw Error("The client is in a room already");
    if (m_Link)
        return Write(ToServer::CreateRoom{std::move(name), std::move(settings)});
    m_RoomName = std::move(name);
    m_Room = std::move(settings);
    m_Master = m_LocalPlayer.Number = 1;
    Tell([this] { On.RoomCreated.Raise(); });
    Tell([this] { On.JoinedRoom.Raise(); });
}

void RoomClient::JoinRoom(std::string name, std::string password)
{
    if (!m_IsWelcome)
        throw Error("A room can't be joined without a server");
    if (IsInRoom())
        throw Error("The client is in a room already");
    Write(ToServer::JoinRoom{std::move(name), std::move(password)});
}

void RoomClient::LeaveRoom()
{
    if (!IsInRoom())
        return;
    EndRoom();
    if (m_Link)
        Write(ToServer::LeaveRoom{});
    else
        Tell([this] { On.LeftRoom.Raise(); });
}

void RoomClient::EndRoom()
{
    m_Room.reset();
    m_RoomName.clear();
    m_Others.clear();
}

void RoomClient::ChangeRoom(const RoomChange& change)
{
    if (!IsInRoom())
        throw Error("There is no room to set properties of");
    if (!IsMaster())
        throw Error("Only the master changes his room");
    change.ApplyTo(*m_Room);
    if (m_Link)
        Write(ToServer::ChangeRoom{change});    // the server tells everybody, this player too
    else
        Tell([this, changed = change.Properties] { On.RoomPropertiesChanged.Raise(changed); });
}

bool RoomClient::ClosePlayer(int number)
{
    if (!IsMaster() || number == m_LocalPlayer.Number || !FindPlayer(number))
        return false;
    Write(ToServer::ClosePlayer{number});
    return true;
}

void RoomClient::KeepOut(std::vector<std::string> devices) { Write(ToServer::KeepOut{std::move(devices)}); }

std::vector<std::reference_wrapper<const RoomPlayer>> RoomClient::Players() const
{
    if (!IsInRoom())
        return {};
    std::vector<std::reference_wrapper<const RoomPlayer>> players(m_Others.begin(), m_Others.end());
    players.emplace_back(m_LocalPlayer);
    std::ranges::sort(players, {}, [](const RoomPlayer& player) { return player.Number; });
    return players;
}

const RoomPlayer* RoomClient::FindPlayer(int number) const
{
    if (number == m_LocalPlayer.Number)
        return &m_LocalPlayer;
    const auto found = std::ranges::find(m_Others, number, &RoomPlayer::Number);
    return found == m_Others.end() ? nullptr : &*found;
}

/// For listeners, one of whom may leave the room. Of a stranger, only the number is known.
RoomPlayer RoomClient::CopyOf(int number) const
{
    const auto* player = FindPlayer(number);
    return player ? *player : RoomPlayer{number, {}, {}};
}

RoomPlayer* RoomClient::FindOther(int number)
{
    const auto found = std::ranges::find(m_Others, number, &RoomPlayer::Number);
    return found == m_Others.end() ? nullptr : &*found;
}

void RoomClient::SetNickname(std::string nickname)
{
    m_LocalPlayer.Nickname = std::move(nickname);
    Write(ToServer::ChangePlayer{m_LocalPlayer.Nickname, {}});
}

void RoomClient::SetPlayerProperties(const PropertyTable& changed)
{
    Merge(m_LocalPlayer.Properties, changed);
    if (m_Link)
        Write(ToServer::ChangePlayer{m_LocalPlayer.Nickname, changed});
    else if (IsInRoom())
        Tell([this, changed] { On.PlayerPropertiesChanged.Raise(m_LocalPlayer, changed); });
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, To to)
{
    if (m_Link)
        Send(RoomNews::Custom, {code, std::move(payload)}, Receivers(to));
    else if (to != To::Others)
        SendEvent(code, std::move(payload), m_LocalPlayer.Number);
}

void RoomClient::SendEvent(uint8_t code, ValueList payload, int player)
{
    if (m_Link)
        Send(RoomNews::Custom, {code, std::move(payload)}, player);
    else if (IsInRoom() && player == m_LocalPlayer.Number)
        Tell([this, code, payload = std::move(payload)] { On.Custom.Raise(code, payload, m_LocalPlayer.Number); });
}

void RoomClient::Send(RoomNews news, const ValueList& values, int receivers)
{
    if (!m_Link || !IsInRoom())
        return;
    WireWriter body;
    body.Write(ToServer::Tell::Kind);
    body.Write(ToServer::Tell{news, receivers});
    body.Write(values);
    WireWriter frame;
    frame.Write(std::string_view(body.Take()));
    m_Link->Send(std::make_shared<const std::string>(frame.Take()), news == RoomNews::States ? 1 : 0);
}

int RoomClient::AllocateId()
{
    m_LastId = m_LastId % (IdsPerPlayer - 1) + 1;
    return m_LocalPlayer.Number * IdsPerPlayer + m_LastId;
}
int RoomClient::IssuerOf(int id) { return id / IdsPerPlayer; }

void RoomClient::Deliver()
{
    if (m_Link)
        Read();
    // What is sent meanwhile waits for the next frame; a listener may also stop the delivery.
    for (size_t count = m_Arrived.size(); count > 0 && m_Delivers && !m_Arrived.empty(); --count) {
        const auto message = std::move(m_Arrived.front());
        m_Arrived.pop_front();
        Guarded("a message of the room", message);
    }
}

/// Goes on while the delivery is held, so that the server knows this player is still there.
void RoomClient::Read()
{
    try {
        m_Link->Receive([this](std::string_view body) {
            m_Silence = 0;
            try {
                ToClient::Messages::Read(body, [this]<class Message>(const Message& message) {
                    if constexpr (std::is_same_v<Message, ToClient::Goodbye>)
                        throw Error(std::string(FirstCharacters(message.Cause, LongestWord)));
                    else if constexpr (std::is_same_v<Message, ToClient::Pong>)
                        Hear(message);
                    else
                        Tell([this, message] {
                            if (IsOfServer<Message> || IsInRoom())
                                Hear(message);
                        });
                });
            } catch (const Error& error) {
                if (body.empty() || static_cast<uint8_t>(body.front()) != ToClient::Told::Kind)
                    throw;
                Log::Warning(std::string("What another player said can't be read: ") + error.what());
            }
        });
        KeepAlive();
    } catch (const std::exception& error) {
        Log::Warning(std::string("The room server: ") + error.what());
        Lose(error.what());
    }
}

void RoomClient::KeepAlive()
{
    const double now = Time::ClockNow();
    m_Silence += std::min(now - std::exchange(m_LookedAt, now), LongestPause);
    if (m_Silence > SilenceSeconds)
        throw Error("The server is silent");
    if (!m_Link->IsReady() || now - m_PingedAt < (m_Pings.size() < KnownPings ? FirstPingSeconds : PingSeconds))
        return;
    m_PingedAt = now;
    Write(ToServer::Ping{now});
}

void RoomClient::Flush()
{
    if (!m_Link)
        return;
    try {
        m_Link->Flush();
    } catch (const std::exception&) {
        // What the server said before it closed is still to be read; reading finds the end.
    }
}

void RoomClient::Hear(const ToClient::Pong& pong)
{
    m_PlayersOnline = pong.PlayersOnline;
    const double seconds = Time::ClockNow() - pong.SentAt;
    if (!(seconds >= 0 && seconds < LongestPing))
        return;    // he never asked that
    m_Pings.push_back(std::max(static_cast<int>(seconds * 1000), 1));
    if (m_Pings.size() > KnownPings)
        m_Pings.pop_front();
    auto sorted = m_Pings;
    std::ranges::sort(sorted);
    m_Ping = sorted[sorted.size() / 2];
}

void RoomClient::Hear(const ToClient::Welcome& welcome)
{
    m_IsWelcome = m_Link != nullptr;
    m_Region = FirstCharacters(welcome.Region, LongestWord);
    m_PlayersOnline = welcome.PlayersOnline;
    On.Connected.Raise();
}

void RoomClient::Hear(const ToClient::Rooms& rooms)
{
    if (rooms.IsFirst)
        On.JoinedLobby.Raise();
    On.RoomList.Raise(rooms.Changed);
}

void RoomClient::Hear(const ToClient::Refused& refused) { (refused.WasCreating ? On.CreateFailed : On.JoinFailed).Raise(refused.Cause); }

void RoomClient::Hear(const ToClient::Left&) { On.LeftRoom.Raise(); }

void RoomClient::Hear(const ToClient::Joined& joined)
{
    m_RoomName = joined.Name;
    m_Room = joined.Settings;
    m_Master = joined.Master;
    m_LocalPlayer.Number = joined.Number;
    m_Others = joined.Players;
    std::erase_if(m_Others, [&](const auto& player) { return player.Number == joined.Number; });
    if (joined.IsNew)
        On.RoomCreated.Raise();
    On.JoinedRoom.Raise();
}

void RoomClient::Hear(const ToClient::PlayerEntered& entered)
{
    m_Others.push_back(entered.Player);
    On.PlayerEntered.Raise(entered.Player);
}

void RoomClient::Hear(const ToClient::PlayerLeft& left)
{
    const auto leaver = CopyOf(left.Number);
    On.PlayerLeft.Raise(leaver);
    On.Objects.Raise(RoomNews::OwnerLeft, {}, leaver.Number);
    std::erase_if(m_Others, [&](const auto& player) { return player.Number == leaver.Number; });
    if (std::exchange(m_Master, left.Master) != left.Master)
        On.MasterChanged.Raise(CopyOf(m_Master));
}

void RoomClient::Hear(const ToClient::PlayerChanged& change)
{
    if (auto* other = FindOther(change.Number)) {
        other->Nickname = change.Nickname;
        Merge(other->Properties, change.Changed);
    }
    if (FindPlayer(change.Number))
        On.PlayerPropertiesChanged.Raise(CopyOf(change.Number), change.Changed);
}

void RoomClient::Hear(const ToClient::DeviceKnown& known)
{
    if (auto* other = FindOther(known.Number))
        other->Device = known.Device;
}

void RoomClient::Hear(const ToClient::RoomChanged& changed)
{
    if (!IsMaster())    // his own changes took effect when he made them
        changed.Change.ApplyTo(*m_Room);
    On.RoomPropertiesChanged.Raise(changed.Change.Properties);
}

void RoomClient::Hear(const ToClient::Told& told)
{
    if (told.News != RoomNews::Custom)
        On.Objects.Raise(told.News, told.Values, told.Sender);
    else if (told.Values.size() == 2)
        On.Custom.Raise(told.Values[0].As<uint8_t>(), told.Values[1].As<ValueList>(), told.Sender);
}
