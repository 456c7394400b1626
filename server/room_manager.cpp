#include "server/room_manager.h"

#include "engine/core/utf8.h"
#include "engine/storage/digest.h"

namespace {
constexpr size_t MaxNameLength = 64;               // characters
constexpr size_t MaxListedPropertyBytes = 1024;    // size of all properties of one room in the lobby's list
constexpr size_t MaxLobbyKeys = 32;
constexpr size_t RoomsPerFrame = 32;              // in one message of the lobby's list
constexpr double MaxWrongPasswords = 5;           // from one address; the client that reaches this number is disconnected
constexpr double SecondsPerWrongPassword = 30;    // after this time, the address may try one more
constexpr double KickSeconds = 60;                // how long a kicked player can't return

// Errors for requests that an honest client can send, too. Players may see the error codes.
const RoomError NameTaken{RoomError::NameTaken, "A room of this name exists already"};
const RoomError TooManyRooms{2, "The server holds as many rooms as it can"};
const RoomError NoSuchRoom{3, "There is no such room any more"};
const RoomError RoomClosed{4, "The room is closed"};
const RoomError RoomFull{5, "The room is full"};
const RoomError WrongPassword{RoomError::WrongPassword, "The password is wrong"};
const RoomError TextTooLong{7, "Names and passwords have at most 64 letters"};
const RoomError TooManyGuesses{8, "Too many wrong passwords. Try again in a while"};
const RoomError Banned{RoomError::Banned, "The host doesn't want you in this room"};
const RoomError Kicked{RoomError::Kicked, "The host has just sent you away. Try again in a minute"};
const RoomError TooManyEntries{RoomError::TooFast, "You go from room to room too fast. Try again in a while"};

bool IsTooLong(const std::string& name) { return FirstCharacters(name, MaxNameLength).size() < name.size(); }

/// Returns the alias by which a master can ban a device. It is the same in all rooms of this master and differs for each master. Nobody can
/// find out the device's id from it.
std::string AliasFor(const Client& master, const std::string& device)
{
    return device.empty() ? device : Digest(master.Device + " " + device);
}

/// Whether the master has banned this device. Lists from older versions of the game contain the devices' ids instead of aliases.
bool HasBanned(const Client& master, const std::string& device)
{
    return master.BannedDevices.contains(AliasFor(master, device)) || master.BannedDevices.contains(device);
}

/// Returns a `ToClient::Relayed` frame, which passes a player's message on to other players. `values` is the list of the message's
/// values as the player's machine has encoded it. The server copies these bytes without decoding them.
Link::Frame RelayedFrame(int sender, PeerMessage messageKind, std::string_view values)
{
    WireWriter writer;
    const size_t length = sizeof ToClient::Relayed::Kind + sizeof messageKind + sizeof sender + values.size();
    writer.Write(static_cast<uint32_t>(length));
    writer.Write(ToClient::Relayed::Kind);
    writer.Write(messageKind);
    writer.Write(sender);
    writer.Append(values);
    return std::make_shared<const std::string>(writer.Take());
}

enum class ListKind : uint8_t { AllRooms, ChangedRooms };

/// Returns the messages that send these rooms to clients in the lobby. Clients refuse long frames, so each frame contains only some rooms.
std::vector<Link::Frame> RoomListFrames(const std::vector<RoomInfo>& rooms, ListKind kind)
{
    std::vector<Link::Frame> frames;
    size_t next = 0;
    do {    // at least one message, even without rooms: clients wait for the first one
        const bool isFirst = kind == ListKind::AllRooms && next == 0;
        ToClient::Rooms part{.IsFirst = isFirst, .Changed = {}};
        const size_t end = std::min(next + RoomsPerFrame, rooms.size());
        for (; next < end; ++next)
            part.Changed.push_back(rooms[next]);
        frames.push_back(std::make_shared<const std::string>(ToFrame(part)));
    } while (next < rooms.size());
    return frames;
}
}

void RateCounter::Reduce(double amount)
{
    for (auto& [address, count] : m_Counts)
        count -= amount;
    std::erase_if(m_Counts, [](const auto& entry) { return entry.second <= 0; });
}

void Client::Send(Link::Frame frame, int topic)
{
    Connection->Send(std::move(frame), topic);
    MarkPending();
}

void Client::Close(const std::string& cause)
{
    if (m_ClosingCause.empty())
        m_ClosingCause = cause;
    MarkPending();
}

void Client::MarkPending()
{
    if (m_IsPending)
        return;
    m_IsPending = true;
    m_PendingClients.push_back(this);
}

template <class Message>
void Room::SendAll(const Message& message) const
{
    const auto frame = std::make_shared<const std::string>(ToFrame(message));
    for (auto* client : m_Clients)
        client->Send(frame);
}

/// Puts the client into the room and tells all players about it. `isNew`: the client has just created the room.
void Room::Add(Client& client, bool isNew)
{
    client.CurrentRoom = this;
    client.Player.Number = NextPlayerNumber();
    SendAll(ToClient::PlayerEntered{client.Player});    // to the players who were in the room before
    const bool becomesMaster = IsEmpty();
    if (!becomesMaster)
        SendBanAliasToMaster(client);
    m_Clients.push_back(&client);

    ToClient::Joined joined{.Name = m_Name,
                            .Settings = m_Settings,
                            .IsNew = isNew,
                            .Number = client.Player.Number,
                            .Master = Master().Player.Number,
                            .Players = {}};
    joined.Settings.Password.clear();    // the server tells it to nobody
    for (const auto* player : m_Clients)
        joined.Players.push_back(player->Player);
    client.Send(joined);
}

/// Sends the master an alias of the player's device, by which it can ban the player later. It must not learn the device's id.
void Room::SendBanAliasToMaster(const Client& client) const
{
    Master().Send(ToClient::DeviceKnown{.Number = client.Player.Number, .Device = AliasFor(Master(), client.Device)});
}

/// Returns a free number. Each number is reused as late as possible, because objects of the player who had it may still exist.
int Room::NextPlayerNumber()
{
    do
        m_LastNumber = m_LastNumber % MaxPlayerNumber + 1;
    while (Find(m_LastNumber));
    return m_LastNumber;
}

/// Takes the client out of the room and tells the other players. If the master leaves, the next client in `m_Clients` becomes the master.
void Room::Remove(Client& client)
{
    const bool wasMaster = IsMaster(client);
    std::erase(m_Clients, &client);
    client.CurrentRoom = nullptr;
    if (IsEmpty())
        return;
    SendAll(ToClient::PlayerLeft{.Number = client.Player.Number, .Master = Master().Player.Number});
    if (wasMaster) {
        for (size_t i = 1; i < m_Clients.size(); ++i)    // the new master is at index 0
            SendBanAliasToMaster(*m_Clients[i]);
    }
}

/// Closes the client's connection and keeps its device and its address out of the room for `KickSeconds`.
void Room::Kick(Client& client)
{
    KickedPlayer kicked{.Device = client.Device, .Address = client.Address, .SecondsLeft = KickSeconds};
    const bool isBanned = HasBanned(Master(), client.Device);
    if (isBanned)
        kicked.Device.clear();    // how long the device stays out is up to the master's list of banned devices
    const bool sharesMastersAddress = client.Address == Master().Address;
    if (sharesMastersAddress)
        kicked.Address.clear();    // otherwise nobody else from the master's home could join
    m_KickedPlayers.push_back(kicked);
    client.Close(isBanned ? ClosingCause::Banned : ClosingCause::Kicked);
}

void Room::ExpireKicks(double passedSeconds)
{
    for (auto& kicked : m_KickedPlayers)
        kicked.SecondsLeft -= passedSeconds;
    std::erase_if(m_KickedPlayers, [](const auto& kicked) { return kicked.SecondsLeft <= 0; });
}

/// Returns why the client can't enter: the master has banned its device, or has just kicked a player with this device or address. Returns
/// null if the client can enter.
const RoomError* Room::FindBan(const Client& client) const
{
    const auto& device = client.Device;
    if (!device.empty() && HasBanned(Master(), device))
        return &Banned;
    const bool wasKicked = std::ranges::any_of(m_KickedPlayers, [&](const auto& kicked) {
        const bool isSameDevice = !device.empty() && kicked.Device == device;
        const bool isSameAddress = !client.Address.empty() && kicked.Address == client.Address;
        return isSameDevice || isSameAddress;
    });
    return wasKicked ? &Kicked : nullptr;
}

void Room::Change(const RoomChange& change)
{
    change.ApplyTo(m_Settings);
    SendAll(ToClient::RoomChanged{change});
}

void Room::SendPlayerChange(const Client& client, const PropertyTable& changed)
{
    SendAll(ToClient::PlayerChanged{.Number = client.Player.Number, .Nickname = client.Player.Nickname, .Changed = changed});
}

/// Sends a player's message to other players. `receivers` is one player's number, or stands for a group, such as
/// `ReceiverCode(To::Others)`. `values` is the encoded list of the message's values.
void Room::Relay(const Client& sender, PeerMessage kind, int receivers, std::string_view values)
{
    const auto isReceiver = [&](const Client& client) {
        if (receivers > 0)
            return client.Player.Number == receivers;
        if (receivers == ReceiverCode(To::Master))
            return IsMaster(client);
        if (receivers == ReceiverCode(To::Others))
            return &client != &sender;
        return true;    // `To::All` includes the sender
    };
    const auto frame = RelayedFrame(sender.Player.Number, kind, values);
    // New states of a player's objects replace older ones that are still in the queue, because they have the same topic.
    const int topic = kind == PeerMessage::States ? sender.Player.Number : Link::NoTopic;
    for (auto* client : m_Clients) {
        if (isReceiver(*client))
            client->Send(frame, topic);
    }
}

Client* Room::Find(int number) const
{
    const auto found = std::ranges::find_if(m_Clients, [&](const auto* client) { return client->Player.Number == number; });
    return found == m_Clients.end() ? nullptr : *found;
}

/// Returns what the lobby's list shows of this room. A hidden room is marked as removed, so that clients don't show it.
RoomInfo Room::Info() const
{
    RoomInfo info{.Name = m_Name,
                  .PlayerCount = PlayerCount(),
                  .MaxPlayers = m_Settings.MaxPlayers,
                  .IsOpen = m_Settings.IsOpen,
                  .IsRemoved = !m_Settings.IsVisible};
    if (info.IsRemoved)
        return info;
    size_t bytesLeft = MaxListedPropertyBytes;
    for (const auto& key : m_Settings.LobbyKeys) {
        const auto property = m_Settings.Properties.find(key);
        if (property == m_Settings.Properties.end())
            continue;
        WireWriter writer;    // only measures the property
        writer.Write(PropertyTable{*property});
        const size_t size = writer.Take().size();
        if (size > bytesLeft)
            continue;    // the next property may be smaller
        bytesLeft -= size;
        info.Properties.insert(*property);
    }
    return info;
}

/// Handles one message of a client. An error ends the client's connection.
void RoomManager::HandleMessage(Client& client, std::string_view body)
{
    const bool isForOtherPlayers = !body.empty() && static_cast<uint8_t>(body.front()) == ToServer::Relay::Kind;
    if (isForOtherPlayers) {
        RelayMessage(client, body);    // does nothing before the greeting, because the client can't be in a room yet
        return;
    }
    ToServer::Messages::Read(body, [&]<class Message>(const Message& message) {
        const bool isHello = std::is_same_v<Message, ToServer::Hello>;
        const bool mustBeHello = !client.IsIdentified();
        if (isHello != mustBeHello)
            throw Error("The greeting comes first, and once");
        Handle(client, message);
    });
}

void RoomManager::RelayMessage(Client& client, std::string_view body)
{
    WireReader reader(body);
    reader.Read<uint8_t>();    // skips the message's `Kind`, which `HandleMessage` has checked
    const auto message = reader.Read<ToServer::Relay>();
    const auto values = reader.ReadListAsBytes();    // stays encoded: the server needn't know the values
    reader.ExpectEnd();
    // Each client raises `OwnerLeft`, the last kind, by itself. All kinds before it can be sent.
    const bool isSentByClients = message.MessageKind < PeerMessage::OwnerLeft;
    if (!isSentByClients)
        throw Error("Clients can't send messages of this kind");
    if (client.CurrentRoom)
        client.CurrentRoom->Relay(client, message.MessageKind, message.Receivers, values);
}

void RoomManager::Handle(Client& client, const ToServer::Hello& hello)
{
    if (hello.Version != WireVersion) {
        // `OtherVersion` must come first in the text of the error: the game recognizes the cause by it.
        throw Error(ClosingCause::OtherVersion + std::to_string(WireVersion) + ", the game version " + std::to_string(hello.Version));
    }
    if (hello.Game.empty() || IsTooLong(hello.Game) || IsTooLong(hello.Device))
        throw Error("The name of the game is missing, or that of the game or the machine is too long");
    CheckDataSize(client, hello.Player.Properties);
    client.Game = hello.Game;
    client.Player = hello.Player;
    client.Device = hello.Device;
    client.Player.Nickname = FirstCharacters(hello.Player.Nickname, MaxNameLength);
    ++m_PlayersOnline[client.Game];
    client.Send(ToClient::Welcome{.Region = m_Settings.Region, .PlayersOnline = PlayersOnline(client.Game)});
}

void RoomManager::Handle(Client& client, const ToServer::Ping& ping)
{
    client.Send(ToClient::Pong{.SentAt = ping.SentAt, .PlayersOnline = PlayersOnline(client.Game)});
}

void RoomManager::Handle(Client& client, const ToServer::WatchLobby& watch)
{
    constexpr bool hasAllRooms = false;    // not yet: the next `SendRoomLists` sends this client all of them
    if (watch.Watches)
        m_LobbyClients.try_emplace(&client, hasAllRooms);
    else
        m_LobbyClients.erase(&client);
}

void RoomManager::Handle(Client& client, const ToServer::CreateRoom& request)
{
    if (client.CurrentRoom)
        throw Error("The client is in a room already");    // the server disconnects the client, because the game never sends this
    CheckDataSize(client, request.Settings);
    if (const auto* error = FindCreateError(client, request)) {
        client.Send(ToClient::Refused{.WasCreating = true, .Cause = *error});
        return;
    }
    auto settings = request.Settings;
    // These are the keys of the properties that the lobby shows. It doesn't show more than `MaxLobbyKeys`.
    settings.LobbyKeys.resize(std::min(settings.LobbyKeys.size(), MaxLobbyKeys));
    const bool hasNoLimit = settings.MaxPlayers <= 0;
    if (hasNoLimit || settings.MaxPlayers > m_Settings.MaxPlayersPerRoom)
        settings.MaxPlayers = m_Settings.MaxPlayersPerRoom;
    const Key key{client.Game, request.Name};
    const auto entry = m_Rooms.emplace(key, Room(client.Game, request.Name, std::move(settings))).first;
    constexpr bool isNew = true;
    Enter(client, entry->second, isNew);
}

/// Whether the client's address has created or joined too many rooms in a short time.
bool RoomManager::HasEnteredTooOften(const Client& client) const
{
    return m_RoomEntries.IsLimitReached(client.Address, m_Settings.EntrancesPerMinute);
}

/// Returns why the client can't create this room, or null if it can.
const RoomError* RoomManager::FindCreateError(const Client& client, const ToServer::CreateRoom& request) const
{
    if (IsTooLong(request.Name) || IsTooLong(request.Settings.Password))
        return &TextTooLong;
    if (m_Rooms.contains({client.Game, request.Name}))
        return &NameTaken;
    const auto roomsOfAddress =
        std::ranges::count_if(m_Rooms, [&](const auto& entry) { return entry.second.Master().Address == client.Address; });
    if (roomsOfAddress >= m_Settings.MaxRoomsPerAddress || m_Rooms.size() >= static_cast<size_t>(m_Settings.MaxRooms))
        return &TooManyRooms;
    return HasEnteredTooOften(client) ? &TooManyEntries : nullptr;
}

void RoomManager::Enter(Client& client, Room& room, bool isNew)
{
    m_RoomEntries.Add(client.Address);
    m_LobbyClients.erase(&client);
    room.Add(client, isNew);
    MarkChanged(room);
}

void RoomManager::Handle(Client& client, const ToServer::JoinRoom& request)
{
    if (client.CurrentRoom)
        throw Error("The client is in a room already");
    const auto found = m_Rooms.find({client.Game, request.Name});
    auto* room = found == m_Rooms.end() ? nullptr : &found->second;
    if (const auto* error = CheckJoinRequest(client, room, request.Password)) {
        client.Send(ToClient::Refused{.WasCreating = false, .Cause = *error});
        return;
    }
    constexpr bool isNew = false;
    Enter(client, *room, isNew);    // without a room, `CheckJoinRequest` has returned an error
}

/// Returns why the client can't join this room, or null if it can. Counts a wrong password.
const RoomError* RoomManager::CheckJoinRequest(const Client& client, const Room* room, const std::string& password)
{
    if (!room)
        return &NoSuchRoom;
    if (const auto* error = room->FindBan(client))
        return error;
    if (const auto* error = CheckPassword(client, *room, password))
        return error;
    if (!room->Settings().IsOpen)
        return &RoomClosed;
    if (room->IsFull())
        return &RoomFull;
    return HasEnteredTooOften(client) ? &TooManyEntries : nullptr;
}

/// Returns why this password doesn't open the room, or null if it does. After too many wrong passwords from one address, the server
/// disconnects the client that has sent the last one. For a while, it then refuses all passwords from this address, even the right one.
const RoomError* RoomManager::CheckPassword(const Client& client, const Room& room, const std::string& password)
{
    const auto& roomPassword = room.Settings().Password;
    if (roomPassword.empty())
        return nullptr;
    const auto hasGuessedTooOften = [&] { return m_WrongPasswords.IsLimitReached(client.Address, MaxWrongPasswords); };
    if (hasGuessedTooOften())
        return &TooManyGuesses;
    if (IsSameSecret(roomPassword, password))
        return nullptr;
    m_WrongPasswords.Add(client.Address);
    if (hasGuessedTooOften())
        throw Error(TooManyGuesses.Text);    // the error disconnects the client
    return &WrongPassword;
}

void RoomManager::UpdateLimits(double passedSeconds)
{
    m_WrongPasswords.Reduce(passedSeconds / SecondsPerWrongPassword);
    m_RoomEntries.Reduce(passedSeconds / 60 * m_Settings.EntrancesPerMinute);
    for (auto& [key, room] : m_Rooms)
        room.ExpireKicks(passedSeconds);
}

void RoomManager::Handle(Client& client, const ToServer::LeaveRoom&)
{
    LeaveRoom(client);
    client.Send(ToClient::Left{});
}

void RoomManager::Handle(Client& client, const ToServer::ChangePlayer& change)
{
    Merge(client.Player.Properties, change.Changed);
    CheckDataSize(client, client.Player.Properties);
    client.Player.Nickname = FirstCharacters(change.Nickname, MaxNameLength);
    if (client.CurrentRoom)
        client.CurrentRoom->SendPlayerChange(client, change.Changed);
}

void RoomManager::Handle(Client& client, const ToServer::ChangeRoom& request)
{
    if (!client.CurrentRoom)
        return;
    if (!client.CurrentRoom->IsMaster(client))
        throw Error("Only the master can change the room");
    auto change = request.Change;
    if (change.MaxPlayers)
        change.MaxPlayers = std::clamp(*change.MaxPlayers, 1, m_Settings.MaxPlayersPerRoom);
    auto properties = client.CurrentRoom->Settings().Properties;
    Merge(properties, change.Properties);
    CheckDataSize(client, properties);    // the properties as they will be after the change
    client.CurrentRoom->Change(change);
    MarkChanged(*client.CurrentRoom);
}

void RoomManager::Handle(Client& client, const ToServer::KickPlayer& request)
{
    if (!client.CurrentRoom)    // it has just left the room
        return;
    if (!client.CurrentRoom->IsMaster(client))
        throw Error("Only the master can kick players");
    if (auto* kicked = client.CurrentRoom->Find(request.Number))
        client.CurrentRoom->Kick(*kicked);
}

void RoomManager::Handle(Client& client, const ToServer::BanDevices& request)
{
    CheckDataSize(client, request);
    client.BannedDevices = {request.Devices.begin(), request.Devices.end()};
}

void RoomManager::LeaveRoom(Client& client)
{
    auto* room = client.CurrentRoom;
    if (!room)
        return;
    room->Remove(client);
    MarkChanged(*room);    // stores only its name, so that the lobby is told even if the room is removed below
    if (room->IsEmpty())
        m_Rooms.erase({room->Game(), room->Name()});
}

/// Called when a client's connection ends. Removes the client from its room and the lobby, and no longer counts it as online.
void RoomManager::Remove(Client& client)
{
    LeaveRoom(client);
    m_LobbyClients.erase(&client);
    const auto online = m_PlayersOnline.find(client.Game);
    if (online == m_PlayersOnline.end())    // the client hasn't sent `Hello`, so it has no game and was never counted
        return;
    --online->second;
    if (online->second == 0)
        m_PlayersOnline.erase(online);
}

/// Returns the rooms that have changed since the last call, by game.
std::map<std::string, std::vector<RoomInfo>> RoomManager::TakeChangedRooms()
{
    std::map<std::string, std::vector<RoomInfo>> changedRooms;
    for (const auto& key : m_ChangedRooms) {
        const auto& [game, name] = key;
        const auto room = m_Rooms.find(key);
        const RoomInfo removed{.Name = name, .IsOpen = false, .IsRemoved = true};    // for a room that no longer exists
        changedRooms[game].push_back(room == m_Rooms.end() ? removed : room->second.Info());
    }
    m_ChangedRooms.clear();
    return changedRooms;
}

/// Sends changed rooms to the clients that have the list already, and all rooms to those that have just entered the lobby.
void RoomManager::SendRoomLists()
{
    std::map<std::string, Frames> changedRooms, allRooms;    // by game
    for (const auto& [game, rooms] : TakeChangedRooms())
        changedRooms[game] = RoomListFrames(rooms, ListKind::ChangedRooms);
    for (auto& [client, hasAllRooms] : m_LobbyClients) {
        const auto& game = client->Game;
        if (!hasAllRooms && !allRooms.contains(game))    // created once for all clients of the same game
            allRooms[game] = RoomListFrames(VisibleRoomsOf(game), ListKind::AllRooms);
        const auto& frames = hasAllRooms ? changedRooms[game] : allRooms[game];
        for (const auto& frame : frames)
            client->Send(frame);
        hasAllRooms = true;    // changes the entry in `m_LobbyClients`
    }
}

std::vector<RoomInfo> RoomManager::VisibleRoomsOf(const std::string& game) const
{
    std::vector<RoomInfo> rooms;
    const Key first{game, ""};    // `m_Rooms` is sorted by game, then by name
    for (auto room = m_Rooms.lower_bound(first); room != m_Rooms.end() && room->second.Game() == game; ++room) {
        if (room->second.Settings().IsVisible)
            rooms.push_back(room->second.Info());
    }
    return rooms;
}

int RoomManager::PlayersOnline(const std::string& game) const
{
    const auto online = m_PlayersOnline.find(game);
    return online == m_PlayersOnline.end() ? 0 : online->second;
}

/// Raises an error if the data that the server is to keep for the client is too large. `data` can be much larger than the client's message:
/// for example all properties of a room, of which the message changes only one.
template <class T>
void RoomManager::CheckDataSize(Client& client, const T& data) const
{
    WireWriter writer;
    writer.Write(data);
    const size_t size = writer.Take().size();
    client.BytesOfExtraWork += size;    // counts towards the client's limit for sent bytes, because writing `data` has taken time
    if (size > static_cast<size_t>(m_Settings.MaxPropertyKilobytes) * 1024)
        throw Error("Too many properties");
}
