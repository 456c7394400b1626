#include "server/hall.h"

#include "engine/core/utf8.h"
#include "engine/storage/digest.h"

namespace {
constexpr size_t LongestName = 64;      // letters
constexpr size_t ListedBytes = 1024;    // of a room's properties in the list
constexpr size_t MostLobbyKeys = 32;
constexpr size_t RoomsPerFrame = 32;
constexpr double MostGuesses = 5;         // of passwords, at once
constexpr double SecondsPerGuess = 30;    // from then on
constexpr double SecondsAway = 60;        // for whom a room's master sends away

/// What a client could not know. The numbers are shown to players beside the text.
const RoomError NameTaken{RoomError::NameTaken, "A room of this name exists already"};
const RoomError TooManyRooms{2, "The server holds as many rooms as it can"};
const RoomError NoSuchRoom{3, "There is no such room any more"};
const RoomError RoomClosed{4, "The room is closed"};
const RoomError RoomFull{5, "The room is full"};
const RoomError WrongPassword{RoomError::WrongPassword, "The password is wrong"};
const RoomError NameTooLong{7, "Names and passwords have at most 64 letters"};
const RoomError TooManyGuesses{8, "Too many wrong passwords. Try again in a while"};
const RoomError KeptOut{RoomError::KeptOut, "The host doesn't want you in this room"};
const RoomError SentAway{RoomError::SentAway, "The host has just sent you away. Try again in a minute"};
const RoomError TooManyEntrances{RoomError::TooFast, "You go from room to room too fast. Try again in a while"};

bool IsTooLong(const std::string& name) { return FirstCharacters(name, LongestName).size() < name.size(); }

/// What a master knows a machine by, in all his rooms. Each one has another mark for it, and none opens anything.
std::string MarkFor(const Visitor& master, const std::string& device)
{
    return device.empty() ? device : Digest(master.Device + " " + device);
}

/// Older lists hold what a machine says of itself.
bool Holds(const std::set<std::string>& marks, const Visitor& master, const std::string& device)
{
    return marks.contains(MarkFor(master, device)) || marks.contains(device);
}

/// In several frames, so that no list is longer than a client reads.
std::vector<Link::Frame> ListFrames(const std::vector<RoomInfo>& rooms, bool isFirst)
{
    std::vector<Link::Frame> frames;
    size_t at = 0;
    do {
        ToClient::Rooms part{isFirst && at == 0, {}};
        for (const size_t end = std::min(at + RoomsPerFrame, rooms.size()); at < end; ++at)
            part.Changed.push_back(rooms[at]);
        frames.push_back(std::make_shared<const std::string>(ToFrame(part)));
    } while (at < rooms.size());
    return frames;
}
}

void Tally::Forgive(double count)
{
    for (auto& [address, done] : m_Counts)
        done -= count;
    std::erase_if(m_Counts, [](const auto& entry) { return entry.second <= 0; });
}

void Visitor::Send(Link::Frame frame, int topic)
{
    Wire->Send(std::move(frame), topic);
    BecomeDue();
}

void Visitor::Close(const std::string& cause)
{
    if (m_Closing.empty())
        m_Closing = cause;
    BecomeDue();
}

void Visitor::BecomeDue()
{
    if (!std::exchange(m_IsDue, true))
        m_Due.push_back(this);
}

template <class Message>
void Room::SendAll(const Message& message) const
{
    const auto frame = std::make_shared<const std::string>(ToFrame(message));
    for (auto* visitor : m_Visitors)
        visitor->Send(frame);
}

void Room::Enter(Visitor& visitor, bool isNew)
{
    visitor.In = this;
    visitor.Player.Number = TakeNumber();
    SendAll(ToClient::PlayerEntered{visitor.Player});
    if (!IsEmpty())
        TellDevice(visitor);
    m_Visitors.push_back(&visitor);

    ToClient::Joined joined{m_Name, m_Settings, isNew, visitor.Player.Number, m_Visitors.front()->Player.Number, {}};
    joined.Settings.Password.clear();
    for (const auto* other : m_Visitors)
        joined.Players.push_back(other->Player);
    visitor.Send(joined);
}

void Room::TellDevice(const Visitor& visitor) const
{
    Master().Send(ToClient::DeviceKnown{visitor.Player.Number, MarkFor(Master(), visitor.Device)});
}

/// The one that nobody has had for longest: what he had made has gone.
int Room::TakeNumber()
{
    do
        m_LastNumber = m_LastNumber % HighestPlayerNumber + 1;
    while (Find(m_LastNumber));
    return m_LastNumber;
}

void Room::Leave(Visitor& visitor)
{
    const bool wasMaster = IsMaster(visitor);
    std::erase(m_Visitors, &visitor);
    visitor.In = nullptr;
    if (IsEmpty())
        return;
    SendAll(ToClient::PlayerLeft{visitor.Player.Number, Master().Player.Number});
    for (size_t i = 1; wasMaster && i < m_Visitors.size(); ++i)
        TellDevice(*m_Visitors[i]);
}

void Room::SendAway(Visitor& visitor)
{
    const bool isKeptOut = Holds(Master().KeptOut, Master(), visitor.Device);
    // The address counts too, because a client can call its device what it likes. The master's own household may always come back.
    m_SentAway.push_back({.Device = isKeptOut ? "" : visitor.Device,
                          .Address = visitor.Address == Master().Address ? "" : visitor.Address,
                          .SecondsLeft = SecondsAway});
    visitor.Close(isKeptOut ? ClosingCause::KeptOut : ClosingCause::SentAway);
}

void Room::Forgive(double passedSeconds)
{
    for (auto& away : m_SentAway)
        away.SecondsLeft -= passedSeconds;
    std::erase_if(m_SentAway, [](const auto& away) { return away.SecondsLeft <= 0; });
}

const RoomError* Room::WhyNotEnter(const Visitor& visitor) const
{
    const auto& device = visitor.Device;
    if (!device.empty() && Holds(Master().KeptOut, Master(), device))
        return &KeptOut;
    const bool isSentAway = std::ranges::any_of(m_SentAway, [&](const auto& away) {
        return (!device.empty() && away.Device == device) || (!visitor.Address.empty() && away.Address == visitor.Address);
    });
    return isSentAway ? &SentAway : nullptr;
}

void Room::Change(const RoomChange& change)
{
    change.ApplyTo(m_Settings);
    SendAll(ToClient::RoomChanged{change});
}

void Room::ChangePlayer(const Visitor& visitor, const PropertyTable& changed)
{
    SendAll(ToClient::PlayerChanged{visitor.Player.Number, visitor.Player.Nickname, changed});
}

void Room::Tell(const Visitor& sender, RoomNews news, int receivers, std::string_view values)
{
    // The same bytes as `ToClient::Told`, whose list of values was checked but never built.
    WireWriter told;
    told.Write(static_cast<uint32_t>(sizeof(uint8_t) + sizeof news + sizeof sender.Player.Number + values.size()));
    told.Write(ToClient::Told::Kind);
    told.Write(news);
    told.Write(sender.Player.Number);
    told.Append(values);
    const auto frame = std::make_shared<const std::string>(told.Take());
    const int topic = news == RoomNews::States ? sender.Player.Number : 0;
    for (auto* visitor : m_Visitors) {
        const bool isMeant = receivers > 0                        ? visitor->Player.Number == receivers
                             : receivers == Receivers(To::Master) ? IsMaster(*visitor)
                             : receivers == Receivers(To::Others) ? visitor != &sender
                                                                  : true;
        if (isMeant)
            visitor->Send(frame, topic);
    }
}

Visitor* Room::Find(int number) const
{
    const auto found =
        std::find_if(m_Visitors.begin(), m_Visitors.end(), [&](const auto* visitor) { return visitor->Player.Number == number; });
    return found == m_Visitors.end() ? nullptr : *found;
}

RoomInfo Room::Info() const
{
    RoomInfo info{m_Name, static_cast<int>(m_Visitors.size()), m_Settings.MaxPlayers, m_Settings.IsOpen, !m_Settings.IsVisible};
    size_t left = ListedBytes;
    for (const auto& key : m_Settings.LobbyKeys) {
        const auto property = m_Settings.Properties.find(key);
        if (property == m_Settings.Properties.end() || info.IsRemoved)
            continue;
        WireWriter writer;
        writer.Write(PropertyTable{*property});
        const size_t size = writer.Take().size();
        if (size > left)
            continue;
        left -= size;
        info.Properties.insert(*property);
    }
    return info;
}

void Hall::Hear(Visitor& visitor, std::string_view body)
{
    if (!body.empty() && static_cast<uint8_t>(body.front()) == ToServer::Tell::Kind)
        return HearNews(visitor, body);
    ToServer::Messages::Read(body, [&]<class Message>(const Message& message) {
        if (visitor.Game.empty() != std::is_same_v<Message, ToServer::Hello>)
            throw Error("The greeting comes first, and once");
        Hear(visitor, message);
    });
}

void Hall::HearNews(Visitor& visitor, std::string_view body)
{
    WireReader reader(body);
    reader.Read<uint8_t>();
    const auto tell = reader.Read<ToServer::Tell>();
    const auto values = reader.ReadUnbuiltList();
    reader.End();
    if (tell.News >= RoomNews::OwnerLeft)
        throw Error("There is no such news");
    if (visitor.In)    // it may have crossed his own end in the room
        visitor.In->Tell(visitor, tell.News, tell.Receivers, values);
}

void Hall::Hear(Visitor& visitor, const ToServer::Hello& hello)
{
    if (hello.Version != WireVersion)
        throw Error(ClosingCause::OtherVersion + std::to_string(WireVersion) + ", the game version " + std::to_string(hello.Version));
    if (hello.Game.empty() || IsTooLong(hello.Game) || IsTooLong(hello.Device))
        throw Error("The game has no name, or it or the machine too long a one");
    CheckSize(visitor, hello.Player.Properties);
    visitor.Game = hello.Game;
    visitor.Player = hello.Player;
    visitor.Device = hello.Device;
    visitor.Player.Nickname = FirstCharacters(hello.Player.Nickname, LongestName);
    visitor.Send(ToClient::Welcome{m_Settings.Region, ++m_Online[visitor.Game]});
}

void Hall::Hear(Visitor& visitor, const ToServer::Ping& ping) { visitor.Send(ToClient::Pong{ping.SentAt, PlayersOnline(visitor.Game)}); }

void Hall::Hear(Visitor& visitor, const ToServer::WatchLobby& watch)
{
    if (watch.Watches)
        m_Watchers.try_emplace(&visitor, false);    // `TellLobbies` answers him
    else
        m_Watchers.erase(&visitor);
}

void Hall::Hear(Visitor& visitor, const ToServer::CreateRoom& wanted)
{
    if (visitor.In)
        throw Error("He is in a room already");
    CheckSize(visitor, wanted.Settings);
    if (const auto* refusal = WhyNotCreate(visitor, wanted))
        return visitor.Send(ToClient::Refused{true, *refusal});
    auto settings = wanted.Settings;
    settings.LobbyKeys.resize(std::min(settings.LobbyKeys.size(), MostLobbyKeys));
    if (settings.MaxPlayers <= 0 || settings.MaxPlayers > m_Settings.MaxPlayersPerRoom)
        settings.MaxPlayers = m_Settings.MaxPlayersPerRoom;
    const Key key{visitor.Game, wanted.Name};
    Enter(visitor, m_Rooms.emplace(key, Room(visitor.Game, wanted.Name, std::move(settings))).first->second, true);
}

const RoomError* Hall::WhyNotCreate(const Visitor& visitor, const ToServer::CreateRoom& wanted) const
{
    if (IsTooLong(wanted.Name) || IsTooLong(wanted.Settings.Password))
        return &NameTooLong;
    if (m_Rooms.contains({visitor.Game, wanted.Name}))
        return &NameTaken;
    const auto own = std::ranges::count_if(m_Rooms, [&](const auto& room) { return room.second.Master().Address == visitor.Address; });
    if (own >= m_Settings.MaxRoomsPerAddress || m_Rooms.size() >= static_cast<size_t>(m_Settings.MaxRooms))
        return &TooManyRooms;
    return m_Entrances.IsFull(visitor.Address, m_Settings.EntrancesPerMinute) ? &TooManyEntrances : nullptr;
}

void Hall::Enter(Visitor& visitor, Room& room, bool isNew)
{
    m_Entrances.Add(visitor.Address);
    m_Watchers.erase(&visitor);
    room.Enter(visitor, isNew);
    MarkChanged(room);
}

void Hall::Hear(Visitor& visitor, const ToServer::JoinRoom& wanted)
{
    if (visitor.In)
        throw Error("He is in a room already");
    const auto found = m_Rooms.find({visitor.Game, wanted.Name});
    auto* room = found == m_Rooms.end() ? nullptr : &found->second;
    if (const auto* refusal = WhyNotJoin(visitor, room, wanted.Password))
        return visitor.Send(ToClient::Refused{false, *refusal});
    Enter(visitor, *room, false);
}

/// Whoever guesses passwords is sent away, and his address then gets one try at a time.
const RoomError* Hall::WhyNotJoin(const Visitor& visitor, const Room* room, const std::string& password)
{
    if (!room)
        return &NoSuchRoom;
    if (const auto* refusal = room->WhyNotEnter(visitor))
        return refusal;
    if (const auto& secret = room->Settings().Password; !secret.empty()) {
        if (m_WrongPasswords.IsFull(visitor.Address, MostGuesses))
            return &TooManyGuesses;
        if (!IsSameSecret(secret, password)) {
            m_WrongPasswords.Add(visitor.Address);
            if (m_WrongPasswords.IsFull(visitor.Address, MostGuesses))
                throw Error(TooManyGuesses.Text);
            return &WrongPassword;
        }
    }
    if (!room->Settings().IsOpen)
        return &RoomClosed;
    if (room->IsFull())
        return &RoomFull;
    return m_Entrances.IsFull(visitor.Address, m_Settings.EntrancesPerMinute) ? &TooManyEntrances : nullptr;
}

void Hall::Forgive(double passedSeconds)
{
    m_WrongPasswords.Forgive(passedSeconds / SecondsPerGuess);
    m_Entrances.Forgive(passedSeconds / 60 * m_Settings.EntrancesPerMinute);
    for (auto& [key, room] : m_Rooms)
        room.Forgive(passedSeconds);
}

void Hall::Hear(Visitor& visitor, const ToServer::LeaveRoom&)
{
    EndStay(visitor);
    visitor.Send(ToClient::Left{});
}

void Hall::Hear(Visitor& visitor, const ToServer::ChangePlayer& change)
{
    Merge(visitor.Player.Properties, change.Changed);
    CheckSize(visitor, visitor.Player.Properties);
    visitor.Player.Nickname = FirstCharacters(change.Nickname, LongestName);
    if (visitor.In)
        visitor.In->ChangePlayer(visitor, change.Changed);
}

void Hall::Hear(Visitor& visitor, const ToServer::ChangeRoom& wanted)
{
    if (!visitor.In)
        return;
    if (!visitor.In->IsMaster(visitor))
        throw Error("Only the master changes his room");
    auto change = wanted.Change;
    if (change.MaxPlayers)
        change.MaxPlayers = std::clamp(*change.MaxPlayers, 1, m_Settings.MaxPlayersPerRoom);
    auto properties = visitor.In->Settings().Properties;
    Merge(properties, change.Properties);
    CheckSize(visitor, properties);
    visitor.In->Change(change);
    MarkChanged(*visitor.In);
}

void Hall::Hear(Visitor& visitor, const ToServer::ClosePlayer& close)
{
    if (!visitor.In)
        return;
    if (!visitor.In->IsMaster(visitor))
        throw Error("Only the master closes a player's connection");
    if (auto* closed = visitor.In->Find(close.Number))
        visitor.In->SendAway(*closed);
}

void Hall::Hear(Visitor& visitor, const ToServer::KeepOut& wanted)
{
    CheckSize(visitor, wanted);
    visitor.KeptOut = {wanted.Devices.begin(), wanted.Devices.end()};
}

void Hall::EndStay(Visitor& visitor)
{
    auto* room = visitor.In;
    if (!room)
        return;
    room->Leave(visitor);
    MarkChanged(*room);
    if (room->IsEmpty())
        m_Rooms.erase({room->Game(), room->Name()});
}

void Hall::Forget(Visitor& visitor)
{
    EndStay(visitor);
    m_Watchers.erase(&visitor);
    if (const auto online = m_Online.find(visitor.Game); online != m_Online.end() && --online->second == 0)
        m_Online.erase(online);
}

void Hall::TellLobbies()
{
    std::map<std::string, std::vector<RoomInfo>> changed;    // by game
    for (const auto& key : std::exchange(m_Changed, {})) {
        const auto room = m_Rooms.find(key);
        changed[key.first].push_back(room == m_Rooms.end() ? RoomInfo{key.second, 0, 0, false, true} : room->second.Info());
    }
    std::map<std::string, Frames> news, all;
    for (const auto& [game, rooms] : changed)
        news[game] = ListFrames(rooms, false);
    for (auto& [watcher, knowsAll] : m_Watchers) {
        const auto& game = watcher->Game;
        if (!knowsAll && !all.contains(game))
            all[game] = ListFrames(RoomsOf(game), true);
        for (const auto& frame : (knowsAll ? news : all)[game])
            watcher->Send(frame);
        knowsAll = true;
    }
}

std::vector<RoomInfo> Hall::RoomsOf(const std::string& game) const
{
    std::vector<RoomInfo> rooms;
    for (auto room = m_Rooms.lower_bound({game, ""}); room != m_Rooms.end() && room->first.first == game; ++room) {
        if (auto info = room->second.Info(); !info.IsRemoved)
            rooms.push_back(std::move(info));
    }
    return rooms;
}

int Hall::PlayersOnline(const std::string& game) const
{
    const auto online = m_Online.find(game);
    return online == m_Online.end() ? 0 : online->second;
}

template <class Thing>
void Hall::CheckSize(Visitor& visitor, const Thing& properties) const
{
    WireWriter writer;
    writer.Write(properties);
    const size_t size = writer.Take().size();
    visitor.BytesHandled += size;
    if (size > static_cast<size_t>(m_Settings.MaxPropertyKilobytes) * 1024)
        throw Error("Too many properties");
}
