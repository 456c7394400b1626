// Bare clients join rooms, play, drop out and return for the given time: room_churn SECONDS [CLIENTS]. Fails
// if an event is lost or out of order, if a client is disconnected without a cause, or if memory grows.

#include "engine/core/background.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/room/room_client.h"
#include "server/room_server.h"

#include <malloc.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <thread>

#if __has_feature(address_sanitizer)
extern "C" size_t __sanitizer_get_current_allocated_bytes();
static size_t UsedBytes() { return __sanitizer_get_current_allocated_bytes(); }
#else
static size_t UsedBytes() { return mallinfo2().uordblks; }
#endif

namespace {
constexpr int Rooms = 60;
constexpr size_t MaxGrowth = 256 * 1024;    // bytes that may remain between the two moments in which all clients have left
constexpr auto Step = std::chrono::milliseconds(20);

int g_Joined = 0, g_Heard = 0, g_Failures = 0;

void Fail(const std::string& what)
{
    if (g_Failures++ < 10)
        std::fprintf(stderr, "room_churn: %s\n", what.c_str());
}

class Player {
public:
    explicit Player(std::string address) : m_Address(std::move(address)) { Return(); }

    void Play()
    {
        m_Client->Deliver();
        if (m_Client->IsInRoom())
            PlayInRoom();
        else if (m_Client->IsConnected() && !m_IsAsking)
            AskForRoom();
        m_Client->Flush();
    }

private:
    void Return()
    {
        m_Client = std::make_unique<RoomClient>();
        m_IsAsking = false;
        auto& on = m_Client->On;
        on.JoinedRoom.Add([this] {
            ++g_Joined;
            m_IsAsking = false;
            m_Last.clear();
        });
        on.JoinFailed.Add([this](const RoomError&) { m_IsAsking = false; });
        on.CreateFailed.Add([this](const RoomError&) { m_IsAsking = false; });
        on.Disconnected.Add([](const std::string& cause) { Fail("disconnected: " + cause); });
        on.Custom.Add([this](uint8_t, const ValueList& payload, int sender) {
            ++g_Heard;
            const int number = payload.at(0).As<int>();
            const auto last = m_Last.find(sender);
            if (last != m_Last.end() && number != last->second + 1)
                Fail("event " + std::to_string(number) + " came behind " + std::to_string(last->second));
            m_Last[sender] = number;
        });
        m_Client->Connect(m_Address, "Churn 1");
    }

    void AskForRoom()
    {
        m_IsAsking = true;
        const auto name = "Room " + std::to_string(Random::Int(0, Rooms));
        if (Random::Int(0, 3) == 0)
            m_Client->CreateRoom(name, {.MaxPlayers = 4, .LobbyKeys = {"Players"}});
        else
            m_Client->JoinRoom(name);
    }

    void PlayInRoom()
    {
        m_Client->SendEvent(1, {m_Next++}, To::All);
        m_Client->Send(PeerMessage::States, {1, ValueList{Vec2{1, 2}, Turn{}}}, ReceiverCode(To::Others));
        if (m_Client->IsMaster() && Random::Int(0, 10) == 0)
            m_Client->SetRoomProperties({{"Players", m_Client->PlayerCount()}});
        switch (Random::Int(0, 400)) {
        case 0: return m_Client->LeaveRoom();
        case 1: return Return();    // disconnects without leaving the room first
        default: return;
        }
    }

    std::string m_Address;
    std::unique_ptr<RoomClient> m_Client;
    bool m_IsAsking = false;
    int m_Next = 0;
    std::map<int, int> m_Last;    // the last event number by sender
};

/// Lets clients play for some seconds and leave. Returns how many bytes are still in use afterwards.
size_t PlayFor(std::chrono::duration<double> time, int count, const std::string& address)
{
    const auto end = std::chrono::steady_clock::now() + time;
    {
        std::vector<std::unique_ptr<Player>> players;
        for (int i = 0; i < count; ++i)
            players.push_back(std::make_unique<Player>(address));
        while (std::chrono::steady_clock::now() < end) {
            const auto next = std::chrono::steady_clock::now() + Step;
            Background::DeliverAnswers();
            for (const auto& player : players)
                player->Play();
            Log::Flush();    // writes the log lines of the server's thread
            std::this_thread::sleep_until(next);
        }
    }
    std::this_thread::sleep_for(std::chrono::seconds(2));    // until the server has noticed that all clients are gone
    return UsedBytes();
}
}

int main(int count, char** arguments)
{
    const double seconds = count > 1 ? std::atof(arguments[1]) : 0;
    const int clients = count > 2 ? std::atoi(arguments[2]) : 200;
    if (seconds <= 0 || clients <= 0) {
        std::fputs("room_churn SECONDS [CLIENTS]\n", stderr);
        return 1;
    }
    ServerSettings settings;
    settings.Port = 0;
    // Some clients return before the server has noticed that they were gone.
    settings.MaxConnectionsPerAddress = settings.MaxGreetingsPerAddress = 2 * clients;
    settings.MaxRoomsPerAddress = settings.MaxRooms;
    settings.EntrancesPerMinute = settings.ConnectionsPerMinute = 1'000'000;
    settings.GreetingSeconds = settings.IdleSeconds;    // all clients connect at once, and one thread greets them
    settings.Certificate = std::filesystem::temp_directory_path() / ("korvane_churn_" + std::to_string(getpid()) + ".pem");
    std::filesystem::remove(settings.Certificate);
    RoomServer server(settings);
    std::thread thread([&] { server.Run(); });
    const auto address = "127.0.0.1:" + std::to_string(server.Port()) + "#" + server.Fingerprint();

    const auto half = std::chrono::duration<double>(seconds / 2);
    const size_t before = PlayFor(half, clients, address), after = PlayFor(half, clients, address);
    server.Stop();
    thread.join();
    std::printf("%d clients: %d times in a room, %d events heard, %d failures, %d errors logged, %zu then %zu bytes in use\n", clients,
                g_Joined, g_Heard, g_Failures, Log::ErrorCount(), before, after);
    if (after > before + MaxGrowth)
        Fail("memory grows");
    return g_Failures || Log::ErrorCount() || g_Heard == 0;
}
