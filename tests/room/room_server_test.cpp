#include "tests/room/room_server_test.h"

#include "engine/room/messages.h"

#include <openssl/ssl.h>

#include <fcntl.h>
#include <netinet/in.h>
#include <sys/socket.h>

namespace {
class StrictServerTest : public RoomServerTest {
protected:
    StrictServerTest() : RoomServerTest(Strict()) {}
    static ServerSettings Strict()
    {
        ServerSettings settings;
        settings.MaxFrameKilobytes = 8;
        settings.MaxPropertyKilobytes = 2;
        settings.MessagesPerSecond = 100;
        settings.KilobytesPerSecond = 64;
        settings.MaxRooms = 1;
        settings.IdleSeconds = 4;    // clients send something every other second
        return settings;
    }

    /// Sends bytes over a new connection and returns the reason for which the server closes it.
    std::string EndOf(const std::vector<std::string>& frames)
    {
        const auto link = Link::Connect(ServerAddress(Address()), 100000);
        for (const auto& frame : frames)
            link->Send(std::make_shared<const std::string>(frame));
        std::string cause;
        Until([&] {
            try {
                link->Flush();
                link->Receive([&](std::string_view body) {
                    if (static_cast<uint8_t>(body.front()) == ToClient::Goodbye::Kind)
                        cause = WireReader(body.substr(1)).Read<std::string>();
                });
                return false;
            } catch (const Error&) {
                return true;
            }
        });
        return cause;
    }
};
}

class CrowdedServerTest : public RoomServerTest {
protected:
    CrowdedServerTest()
        : RoomServerTest({.Certificate = {}, .MaxConnectionsPerAddress = 50, .MaxRoomsPerAddress = 50, .EntrancesPerMinute = 10000})
    {
    }
};

class TalkativeServerTest : public RoomServerTest {
protected:
    TalkativeServerTest() : RoomServerTest({.Certificate = {}, .Region = std::string(100'000, 'x')}) {}
};

/// Connections may be silent for an hour.
class PatientServerTest : public RoomServerTest {
protected:
    PatientServerTest() : RoomServerTest({.Certificate = {}, .MaxGreetingsPerAddress = 3, .IdleSeconds = 3600, .GreetingSeconds = 3600}) {}
};

TEST_F(RoomServerTest, TheLobbyTellsWhatChanges)
{
    auto& host = Connect("Host");
    auto& watcher = Connect("Watcher");
    auto& other = Connect("Other", "Korvane 2");
    std::string seen, seenByOther;
    const auto write = [](std::string& into) {
        return [&into](const std::vector<RoomInfo>& rooms) {
            for (const auto& room : rooms)
                into += room.Name +
                        (room.IsRemoved ? " removed "
                         : room.IsOpen  ? " open "
                                        : " closed ") +
                        std::to_string(room.Properties.size()) + ";";
        };
    };
    watcher.On.RoomList.Add(write(seen));
    other.On.RoomList.Add(write(seenByOther));
    Create(host, "Cellar", {.Password = "key", .Properties = {{"Mode", 1}, {"Secret", 2}}, .LobbyKeys = {"Mode"}});
    watcher.JoinLobby();
    other.JoinLobby();
    ASSERT_TRUE(Until([&] { return seen.ends_with("Cellar open 1;"); }));
    seen.clear();
    host.ChangeRoom({.IsOpen = false});
    ASSERT_TRUE(Until([&] { return seen == "Cellar closed 1;"; }));
    host.LeaveRoom();
    ASSERT_TRUE(Until([&] { return seen == "Cellar closed 1;Cellar removed 0;"; }));
    EXPECT_EQ(seenByOther, "");
}

TEST_F(RoomServerTest, ARefusalSaysWhy)
{
    auto& host = Connect("Host");
    auto& guest = Connect("Guest");
    std::string refused;
    guest.On.JoinFailed.Add([&](const RoomError& error) { refused += std::to_string(error.Code); });
    guest.On.CreateFailed.Add([&](const RoomError& error) { refused += std::to_string(error.Code); });
    Create(host, "Cellar", {.MaxPlayers = 1, .Password = "key"});
    EXPECT_EQ(host.Room().Password, "");
    guest.CreateRoom("Cellar");         // refused with code 1
    guest.JoinRoom("Attic");            // refused with code 3
    guest.JoinRoom("Cellar", "kex");    // refused with code 6
    guest.JoinRoom("Cellar", "key");    // refused with code 5
    ASSERT_TRUE(Until([&] { return refused.size() == 4; }));
    host.ChangeRoom({.MaxPlayers = 2, .IsOpen = false});
    ASSERT_TRUE(Until([&] { return !host.Room().IsOpen; }));
    for (int i = 0; i < 20; ++i)
        Pass();
    guest.JoinRoom("Cellar", "key");    // refused with code 4
    ASSERT_TRUE(Until([&] { return refused.size() == 5; }));
    EXPECT_EQ(refused, "13654");
}

TEST_F(RoomServerTest, AClientRefusesAnotherCertificate)
{
    RoomClient client;
    const auto port = "127.0.0.1:" + std::to_string(m_Server.Port());
    for (const auto& address : {port, port + "#" + std::string(64, '0')}) {
        std::string cause;
        client.On.Disconnected.Add([&](const std::string& text) { cause = text; });
        client.Connect(address, "Korvane 1");
        ASSERT_TRUE(Until([&] {
            client.Deliver();
            client.Flush();
            return !cause.empty();
        }));
        EXPECT_EQ(cause, ServerAddress::Incomplete);
        client.On.Disconnected.RemoveAll();
    }
}

TEST_F(CrowdedServerTest, NobodyMakesTheLobbyLong)
{
    constexpr int Rooms = 40;
    const RoomSettings settings{.Properties = {{"Map", std::string(500, 'm')}, {"Essay", std::string(20000, 'e')}},
                                .LobbyKeys = {"Essay", "Map"}};
    for (int i = 0; i < Rooms; ++i)
        Create(Connect("Host"), "Room " + std::to_string(i), settings);
    auto& watcher = Connect(std::string(1000, 'w'));
    int lists = 0, rooms = 0;
    watcher.On.JoinedLobby.Add([&] { ++lists; });
    watcher.On.RoomList.Add([&](const std::vector<RoomInfo>& some) {
        for (const auto& room : some) {
            ++rooms;
            EXPECT_EQ(room.Properties.size(), 1u);
        }
    });
    for (int i = 0; i < 500; ++i)
        watcher.JoinLobby();
    ASSERT_TRUE(Until([&] { return rooms >= Rooms; }));
    RoomError refused;
    watcher.On.CreateFailed.Add([&](const RoomError& error) { refused = error; });
    watcher.CreateRoom(std::string(65, 'n'));
    ASSERT_TRUE(Until([&] { return refused.Code == 7; }));
    watcher.CreateRoom("Cellar");
    ASSERT_TRUE(Until([&] { return watcher.IsInRoom(); }));
    EXPECT_EQ(lists, 1);
    EXPECT_EQ(rooms, Rooms);
    auto& friendly = Join(Connect("Friend"), "Cellar");
    EXPECT_EQ(friendly.FindPlayer(1)->Nickname, std::string(64, 'w'));
}

TEST_F(RoomServerTest, WhoGuessesPasswordsIsSentAway)
{
    auto& guesser = Connect("Guesser");
    auto& next = Connect("Next");
    Create(Connect("Host"), "Cellar", {.Password = "1234"});
    int wrong = 0, code = 0;
    std::string cause;
    guesser.On.JoinFailed.Add([&](const RoomError& error) { wrong += error.Code == 6; });
    guesser.On.Disconnected.Add([&](const std::string& text) { cause = text; });
    for (int guess = 1225; guess <= 1234; ++guess)
        guesser.JoinRoom("Cellar", std::to_string(guess));
    ASSERT_TRUE(Until([&] { return !cause.empty(); }));
    EXPECT_EQ(wrong, 4);
    EXPECT_EQ(cause, "Too many wrong passwords. Try again in a while");
    next.On.JoinFailed.Add([&](const RoomError& error) { code = error.Code; });
    next.JoinRoom("Cellar", "1234");    // the address is blocked for a while, even for the right password
    ASSERT_TRUE(Until([&] { return code != 0; }));
    EXPECT_EQ(code, 8);
}

TEST_F(PatientServerTest, BareConnectionsKeepNobodyOut)
{
    std::vector<std::unique_ptr<Link>> bare;
    const auto isOpen = [](Link& link) {
        try {
            link.Receive([](std::string_view) {});
            return true;
        } catch (const Error&) {
            return false;
        }
    };
    for (int i = 0; i < 3; ++i) {
        bare.push_back(Link::Connect(ServerAddress(Address()), 1000));
        ASSERT_TRUE(Until([&] { return isOpen(*bare.back()) && bare.back()->IsReady(); }));
    }
    EXPECT_TRUE(Connect("Player").IsConnected());
    ASSERT_TRUE(Until([&] { return !isOpen(*bare[0]); }));
    EXPECT_TRUE(isOpen(*bare[1]) && isOpen(*bare[2]));
}

TEST(Hall, WhoIsSentAwayMayComeBackAfterAMinute)
{
    const auto file = std::filesystem::temp_directory_path() / ("korvane_hall_" + std::to_string(getpid()) + ".pem");
    const auto certificate = Certificate::Open(file);
    std::filesystem::remove(file);
    const ServerSettings settings;
    RoomManager hall(settings);
    Client::PendingClients due;
    const auto link = [&] { return Link::Accept(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0), certificate, 4096); };
    Client host(link(), due), guest(link(), due, "far away"), again(link(), due), renamed(link(), due, "far away");
    const auto hear = [&](Client& visitor, const auto& message) {
        hall.HandleMessage(visitor, std::string_view(ToFrame(message)).substr(sizeof(uint32_t)));
    };
    hear(host, ToServer::Hello{.Game = "G"});
    hear(host, ToServer::CreateRoom{"R", {}});
    hear(guest, ToServer::Hello{.Game = "G", .Device = "D"});
    hear(guest, ToServer::JoinRoom{"R", {}});
    hear(host, ToServer::KickPlayer{guest.Player.Number});
    hall.Remove(guest);
    hear(again, ToServer::Hello{.Game = "G", .Device = "D"});
    hear(renamed, ToServer::Hello{.Game = "G", .Device = "another"});
    for (const double seconds : {0, 50, 20}) {
        EXPECT_FALSE(again.CurrentRoom || renamed.CurrentRoom);
        hall.UpdateLimits(seconds);
        hear(again, ToServer::JoinRoom{"R", {}});
        hear(renamed, ToServer::JoinRoom{"R", {}});
    }
    EXPECT_TRUE(again.CurrentRoom && renamed.CurrentRoom);
}

TEST_F(RoomServerTest, WhoIsSentAwayOrBannedIsRefused)
{
    auto& host = Create(Connect("Host"), "Cellar");
    auto& guest = Join(Connect("Guest"), "Cellar");
    auto& pest = Join(Connect("Pest"), "Cellar");
    const int number = pest.LocalPlayer().Number;
    const auto deviceOf = [](const RoomClient& client, int number) {
        const auto* player = client.FindPlayer(number);
        return player ? player->Device : "";
    };
    ASSERT_TRUE(Until([&] { return !deviceOf(host, number).empty() && guest.FindPlayer(number); }));
    EXPECT_EQ(deviceOf(guest, number) + deviceOf(guest, 1), "");    // otherwise, a guest could pretend to be another player

    int refused = 0;
    const auto knock = [&](RoomClient& client) {
        refused = 0;
        client.On.JoinFailed.RemoveAll();
        client.On.JoinFailed.Add([&](const RoomError& error) { refused = error.Code; });
        client.JoinRoom("Cellar");
        EXPECT_TRUE(Until([&] { return refused != 0 || client.IsInRoom(); }));
        return refused;
    };
    host.KickPlayer(number);
    ASSERT_TRUE(Until([&] { return !pest.IsConnected() && host.PlayerCount() == 2; }));
    EXPECT_EQ(knock(Connect("Pest")), RoomError::Kicked);

    auto& rowdy = Connect("Rowdy");
    host.SetBannedDevices({Digest("Rowdy")});    // ban lists of older versions contain this digest
    ASSERT_TRUE(Until([&] { return knock(rowdy) == RoomError::Banned; }));
    host.SetBannedDevices({});
    ASSERT_TRUE(Until([&] { return knock(rowdy) == 0; }));
    host.LeaveRoom();
    ASSERT_TRUE(Until([&] { return guest.IsMaster() && !deviceOf(guest, rowdy.LocalPlayer().Number).empty(); }));
}

TEST_F(RoomServerTest, WhatAHostKnowsAMachineByIsOfUseToHimAlone)
{
    auto& mira = Connect("Mira");
    const auto markIn = [&](RoomClient& host) {
        Join(mira, host.RoomName());
        const auto& known = *host.FindPlayer(mira.LocalPlayer().Number);
        EXPECT_TRUE(Until([&] { return !known.Device.empty(); }));
        const auto mark = known.Device;
        mira.LeaveRoom();
        return mark;
    };
    auto& host = Create(Connect("Host"), "Cellar");
    const auto mark = markIn(host), pestsMark = markIn(Create(Connect("Pest"), "Attic"));
    EXPECT_NE(mark, pestsMark);

    host.Disconnect();
    auto& again = Connect("Host");    // the host still has the ban list
    again.SetBannedDevices({mark});
    Create(again, "Barn");
    auto& impostor = *m_Bare.emplace_back(std::make_unique<RoomClient>());
    impostor.SetDevice(pestsMark);
    Join(Connect(impostor, "Mira"), "Barn");    // the impostor isn't mistaken for Mira
    int refused = 0;
    mira.On.JoinFailed.Add([&](const RoomError& error) { refused = error.Code; });
    mira.JoinRoom("Barn");
    EXPECT_TRUE(Until([&] { return refused == RoomError::Banned; }));
}

TEST_F(RoomServerTest, NobodyComesAndGoesWithoutEnd)
{
    Create(Connect("Host"), "Cellar");
    auto& restless = Connect("Restless");
    int entered = 0, refused = 0;
    restless.On.JoinedRoom.Add([&] { ++entered; });
    restless.On.JoinFailed.Add([&](const RoomError& error) { refused = error.Code; });
    while (refused == 0 && entered < 100) {
        const int before = entered;
        restless.JoinRoom("Cellar");
        ASSERT_TRUE(Until([&] { return refused != 0 || entered > before; }));
        restless.LeaveRoom();
    }
    EXPECT_EQ(refused, 10);
    EXPECT_GE(entered, 8);    // enough for four players at one address to enter twice
}

TEST_F(CrowdedServerTest, NumbersOfPlayersComeAgain)
{
    Create(Connect("Host"), "Cellar");
    auto& guest = Connect("Guest");
    std::set<int> numbers;
    for (int i = 0; i < MaxPlayerNumber + 10; ++i) {
        numbers.insert(Join(guest, "Cellar").LocalPlayer().Number);
        EXPECT_EQ(RoomClient::CreatorOf(guest.AllocateId()), guest.LocalPlayer().Number);
        guest.LeaveRoom();
    }
    EXPECT_EQ(*numbers.begin(), 2);
    EXPECT_EQ(*numbers.rbegin(), MaxPlayerNumber);
    EXPECT_EQ(numbers.size(), static_cast<size_t>(MaxPlayerNumber - 1));
}

TEST_F(RoomServerTest, WhoOnlyRenewsHisKeysStallsNobody)
{
    auto& bystander = Connect("Bystander");
    const auto dialled = Web::Connect("127.0.0.1", std::to_string(m_Server.Port()));
    ASSERT_TRUE(Until([&] { return dialled.IsGiven(); }));
    const int socket = *dialled.Value().Socket;
    fcntl(socket, F_SETFL, fcntl(socket, F_GETFL) & ~O_NONBLOCK);
    std::atomic<int> renewed = 0;
    std::thread hostile([&] {
        const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
        const std::unique_ptr<SSL, decltype(&SSL_free)> tls(SSL_new(context.get()), SSL_free);
        SSL_set_fd(tls.get(), socket);
        if (SSL_connect(tls.get()) != 1)
            return;
        while (renewed < 1'000'000 && SSL_key_update(tls.get(), SSL_KEY_UPDATE_NOT_REQUESTED) == 1 && SSL_do_handshake(tls.get()) == 1)
            ++renewed;
    });
    Create(bystander, "Cellar");
    hostile.join();
    EXPECT_GT(renewed, 0);
    EXPECT_LT(renewed, 100'000);    // the server has closed the connection
    EXPECT_TRUE(bystander.IsInRoom());
}

TEST_F(RoomServerTest, AFloodOfConnectionsStallsNobody)
{
    auto& bystander = Connect("Bystander");
    std::atomic<bool> ends = false;
    std::atomic<int> greeted = 0;
    std::vector<std::thread> hostile;
    for (int i = 0; i < 4; ++i) {
        hostile.emplace_back([&] {
            const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_client_method()), SSL_CTX_free);
            while (!ends) {
                const std::unique_ptr<SSL, decltype(&SSL_free)> tls(SSL_new(context.get()), SSL_free);
                sockaddr_in server{};
                server.sin_family = AF_INET;
                server.sin_port = htons(static_cast<uint16_t>(m_Server.Port()));
                server.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
                const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
                SSL_set_fd(tls.get(), socket);
                greeted += connect(socket, reinterpret_cast<sockaddr*>(&server), sizeof server) == 0 && SSL_connect(tls.get()) == 1;
                close(socket);
            }
        });
    }
    std::this_thread::sleep_for(std::chrono::seconds(2));
    Create(bystander, "Cellar");
    ends = true;
    for (auto& thread : hostile)
        thread.join();
    EXPECT_GT(greeted, 0);
    EXPECT_LT(greeted, 150);
}

TEST_F(RoomServerTest, NobodyWaitsForARoomThatListsOneThingForever)
{
    auto& bystander = Connect("Bystander");
    const RoomSettings settings{.Properties = {{"a", ValueList(15'000)}}, .LobbyKeys = std::vector<std::string>(3000, "a")};
    Create(Connect("Host"), "Cellar", settings);
    std::this_thread::sleep_for(std::chrono::seconds(1));    // until the lobbies have received the list of rooms
    const double begun = ProcessorSeconds();
    Create(bystander, "Attic");
    EXPECT_LT(ProcessorSeconds() - begun, 1);
}

/// Such a long text would block the player's screen.
TEST_F(TalkativeServerTest, NobodyHasToReadABook) { EXPECT_EQ(Connect("Player").Region().size(), 200u); }

TEST(Link, WhoDoesNotReadCostsNoSearch)
{
    const auto link = Link::Connect(ServerAddress("127.0.0.1:1"), 1000);
    const auto frame = std::make_shared<const std::string>("frame");
    constexpr int Frames = 100'000, States = 20'000;
    for (int i = 0; i < Frames; ++i)
        link->Send(frame);
    const double begun = ProcessorSeconds();
    for (int i = 0; i < States; ++i)
        link->Send(frame, 1 + i % 2);
    EXPECT_LT(ProcessorSeconds() - begun, 1);
    EXPECT_EQ(link->QueuedBytes(), (Frames + 2) * frame->size());
}

/// In the biggest battles with four players, the host sends up to 900 messages a second.
TEST_F(RoomServerTest, TheHostOfTheBiggestBattleStays)
{
    constexpr int Calls = 900 * 6;
    auto& host = Create(Connect("Host"), "Cellar");
    auto& guest = Join(Connect("Guest"), "Cellar");
    int heard = 0;
    guest.On.ObjectMessage.Add([&](PeerMessage, const ValueList&, int) { ++heard; });
    for (int i = 0; i < Calls; ++i)
        host.SendToOthers(PeerMessage::Called, {1, std::string("SyncHitVFX"), ValueList{1.0f}});
    EXPECT_TRUE(Until([&] { return heard == Calls || !host.IsInRoom(); }));
    EXPECT_TRUE(host.IsInRoom());
}

/// The host may send as much as all players of the room together. Otherwise, guests
/// could make the host send so many answers that the server removes the host.
TEST_F(StrictServerTest, AHostMaySendAsMuchAsAllInHisRoom)
{
    constexpr int Answers = 1000;    // twice as many as one player may send at once
    auto& host = Create(Connect("Host"), "Cellar");
    auto& guest = Join(Connect("Guest"), "Cellar");
    Join(Connect("Other"), "Cellar");
    int heard = 0;
    guest.On.Custom.Add([&](uint8_t, const ValueList&, int) { ++heard; });
    for (int i = 0; i < Answers; ++i)
        host.SendEvent(1, {}, To::Others);
    EXPECT_TRUE(Until([&] { return heard == Answers || !host.IsInRoom(); }));
    EXPECT_TRUE(host.IsInRoom());
    for (int i = 0; i < Answers; ++i)
        guest.SendEvent(1, {}, To::Others);
    EXPECT_TRUE(Until([&] { return !guest.IsInRoom(); }));
}

TEST_F(StrictServerTest, WhatIsWrongEndsOnlyItsOwnConnection)
{
    auto& bystander = Create(Connect("Bystander"), "Cellar");
    const auto hello = ToFrame(ToServer::Hello{.Game = "Korvane 1"});
    auto flood = std::vector(1000, ToFrame(ToServer::Ping{}));
    flood.front() = hello;
    // Short messages, but the server has to process all properties of the player each time.
    auto changes = std::vector(300, ToFrame(ToServer::ChangePlayer{}));
    changes.front() = ToFrame(ToServer::Hello{.Game = "Korvane 1", .Player = {0, "", {{"Big", std::string(1900, 'x')}}}});
    const struct {
        std::vector<std::string> Frames;
        std::string Cause;
    } cases[] = {
        {{std::string("\3\0\0\0\12\0\0", 7)}, "A message ends too early"},
        {{std::string("\0\0\0\7", 4)}, "A frame of 117440512 bytes is too long"},
        {{std::string("\1\0\0\0\143", 5)}, "There is no message of kind 99"},
        {{ToFrame(ToServer::LeaveRoom{})}, "The greeting comes first, and once"},
        {{hello, hello}, "The greeting comes first, and once"},
        {{ToFrame(ToServer::Hello{.Version = 77, .Game = "Korvane 1"})},
         "This server speaks version " + std::to_string(WireVersion) + ", the game version 77"},
        {{hello, ToFrame(ToServer::ChangePlayer{"", {{"Big", std::string(4000, 'x')}}})}, "Too many properties"},
        {flood, "Sends too much"},
        {changes, "Sends too much"},
        {{hello}, "Silent for too long"},
    };
    for (const auto& [frames, cause] : cases)
        EXPECT_EQ(EndOf(frames), cause);
    EXPECT_TRUE(bystander.IsConnected());
    EXPECT_TRUE(bystander.IsInRoom());
}
