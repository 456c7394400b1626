#include "engine/core/background.h"
#include "engine/room/messages.h"
#include "engine/room/room_client.h"
#include "server/room_server.h"

#include <benchmark/benchmark.h>
#include <openssl/ssl.h>

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/epoll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <mutex>
#include <thread>

// Measures the server's processor time for 100 rooms of 4 players. The master of each room sends the states of 60 figures 10 times a
// second. The least possible work is measured, too: a bare TLS server that copies what each master sends to the three other players.

namespace {
constexpr int Rooms = 100, Players = 4, Figures = 60;
constexpr int ClientThreads = 4;
constexpr double Seconds = 10, StateSeconds = 0.1;
constexpr auto Pause = std::chrono::microseconds(500);

double Now()
{
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::string CertificateFile() { return std::filesystem::temp_directory_path() / ("korvane_bench_" + std::to_string(getpid()) + ".pem"); }

/// Returns a message with the states of all figures. Its first value is the time at which it was sent.
ValueList FigureStates()
{
    ValueList states{0, ValueList{static_cast<float>(Now())}};
    for (int i = 1; i <= Figures; ++i) {
        states.push_back(i);
        states.push_back(ValueList{Vec2{static_cast<float>(i), 0}, Turn{}, 100.0f, 50.0f, 30, true});
    }
    return states;
}

/// Returns the processor time in seconds that a thread has used so far.
double ProcessorSecondsOf(std::thread& thread)
{
    clockid_t clock{};
    timespec used{};
    pthread_getcpuclockid(thread.native_handle(), &clock);
    clock_gettime(clock, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
}

/// Runs all rooms in a few client threads and returns the share of one core that the server's thread used meanwhile.
/// `makeRoom` returns a function that handles one room: it sends the states if its argument is true, and receives.
template <class MakeRoom>
double CoreShare(std::thread& server, MakeRoom makeRoom)
{
    std::vector<std::function<void(bool)>> rooms;
    for (int i = 0; i < Rooms; ++i)
        rooms.push_back(makeRoom(i));
    const double start = Now(), used = ProcessorSecondsOf(server);
    std::vector<std::thread> threads;
    for (int t = 0; t < ClientThreads; ++t) {
        threads.emplace_back([&, t] {
            std::vector<double> due(Rooms);
            for (int i = 0; i < Rooms; ++i)
                due[static_cast<size_t>(i)] = start + StateSeconds * i / Rooms;
            while (Now() < start + Seconds) {
                for (auto i = static_cast<size_t>(t); i < Rooms; i += ClientThreads) {
                    const bool isDue = Now() >= due[i];
                    if (isDue)
                        due[i] += StateSeconds;
                    rooms[i](isDue);
                }
                std::this_thread::sleep_for(Pause);
            }
        });
    }
    for (auto& thread : threads)
        thread.join();
    return (ProcessorSecondsOf(server) - used) / (Now() - start);
}

/// The least possible work: forwards bytes with nothing but the TLS library.
class BareServer {
public:
    BareServer() : m_Context(SSL_CTX_new(TLS_server_method())), m_Listener(socket(AF_INET, SOCK_STREAM, 0))
    {
        SSL_CTX_use_certificate_file(m_Context, CertificateFile().c_str(), SSL_FILETYPE_PEM);
        SSL_CTX_use_PrivateKey_file(m_Context, CertificateFile().c_str(), SSL_FILETYPE_PEM);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        socklen_t size = sizeof address;
        bind(m_Listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(m_Listener, Rooms * Players);
        getsockname(m_Listener, reinterpret_cast<sockaddr*>(&address), &size);
        Port = ntohs(address.sin_port);
    }
    ~BareServer()
    {
        for (auto* peer : m_Peers) {
            close(SSL_get_fd(peer));
            SSL_free(peer);
        }
        close(m_Listener);
        SSL_CTX_free(m_Context);
    }

    /// Clients must connect one after the other, each room's master first.
    void Run()
    {
        const int poll = epoll_create1(0);
        for (uint32_t i = 0; i < Rooms * Players; ++i) {
            const int socket = accept(m_Listener, nullptr, nullptr), yes = 1;
            setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
            m_Peers.push_back(SSL_new(m_Context));
            SSL_set_fd(m_Peers.back(), socket);
            SSL_accept(m_Peers.back());
            ++Accepted;
            epoll_event event{EPOLLIN, {.u32 = i}};
            if (i % Players == 0)
                epoll_ctl(poll, EPOLL_CTL_ADD, socket, &event);
        }
        char bytes[16 * 1024];
        std::array<epoll_event, 256> events;
        for (int left = Rooms; left > 0;) {
            const int count = epoll_wait(poll, events.data(), static_cast<int>(events.size()), -1);
            for (int e = 0; e < count; ++e) {
                const auto master = events[static_cast<size_t>(e)].data.u32;
                const int length = SSL_read(m_Peers[master], bytes, sizeof bytes);
                if (length <= 0) {
                    epoll_ctl(poll, EPOLL_CTL_DEL, SSL_get_fd(m_Peers[master]), nullptr);
                    --left;
                    continue;
                }
                for (uint32_t other = 1; other < Players; ++other)
                    SSL_write(m_Peers[master + other], bytes, length);
            }
        }
        close(poll);
    }

    int Port = 0;
    std::atomic<int> Accepted = 0;

private:
    SSL_CTX* m_Context;
    int m_Listener;
    std::vector<SSL*> m_Peers;
};

double MeasureBare(const std::string& fingerprint)
{
    BareServer server;
    std::thread thread([&] { server.Run(); });
    std::vector<std::unique_ptr<Link>> links;
    const ServerAddress address("127.0.0.1:" + std::to_string(server.Port) + "#" + fingerprint);
    WireWriter states;
    states.Write(FigureStates());
    const auto frame = std::make_shared<const std::string>(ToFrame(ToClient::Goodbye{states.Take()}));
    const double share = CoreShare(thread, [&](int room) {
        for (int i = 0; i < Players; ++i) {
            auto& link = links.emplace_back(Link::Connect(address, 100000));
            while (!link->IsReady() || server.Accepted < room * Players + i + 1) {
                Background::DeliverAnswers();
                link->Receive([](std::string_view) {});
            }
        }
        return [&links, frame, first = links.size() - Players](bool isDue) {
            if (isDue)
                links[first]->Send(frame);
            links[first]->Flush();
            for (size_t i = 1; i < Players; ++i)
                links[first + i]->Receive([](std::string_view) {});
        };
    });
    links.clear();
    thread.join();
    return share;
}

void RoomsOfFour(benchmark::State& state)
{
    ServerSettings settings;
    settings.Port = 0;
    settings.MaxConnectionsPerAddress = settings.MaxGreetingsPerAddress = settings.MaxConnections;
    settings.MaxRoomsPerAddress = settings.MaxRooms;
    settings.EntrancesPerMinute = settings.ConnectionsPerMinute = 1'000'000;
    settings.Certificate = CertificateFile();
    std::filesystem::remove(settings.Certificate);
    for ([[maybe_unused]] const auto _ : state) {
        RoomServer server(settings);
        std::thread thread([&] { server.Run(); });
        const auto address = "127.0.0.1:" + std::to_string(server.Port()) + "#" + server.Fingerprint();
        std::vector<std::unique_ptr<RoomClient>> clients;
        std::vector<float> delays;
        std::mutex lock;
        const double share = CoreShare(thread, [&](int room) {
            const auto name = "Room " + std::to_string(room);
            for (int i = 0; i < Players; ++i) {
                auto& client = *clients.emplace_back(std::make_unique<RoomClient>());
                client.On.Connected.Add([&client, name, i] { i == 0 ? client.CreateRoom(name) : client.JoinRoom(name); });
                client.On.ObjectMessage.Add([&](PeerMessage, const ValueList& values, int) {
                    const float delay = static_cast<float>(Now()) - values.at(1).As<ValueList>().at(0).As<float>();
                    const std::lock_guard guard(lock);
                    delays.push_back(delay);
                });
                client.Connect(address, "Bench 1");
                while (!client.IsInRoom()) {
                    Background::DeliverAnswers();
                    client.Deliver();
                    client.Flush();
                }
            }
            return [&clients, first = clients.size() - Players](bool isDue) {
                if (isDue)
                    clients[first]->SendToOthers(PeerMessage::States, FigureStates());
                for (size_t i = 0; i < Players; ++i) {
                    clients[first + i]->Deliver();
                    clients[first + i]->Flush();
                }
            };
        });
        clients.clear();
        server.Stop();
        thread.join();
        std::sort(delays.begin(), delays.end());
        state.counters["OfACore"] = share;
        state.counters["States"] = static_cast<double>(delays.size());
        state.counters["Milliseconds99"] = 1000 * delays.at(delays.size() * 99 / 100);
        state.counters["TimesBareTls"] = share / MeasureBare(server.Fingerprint());
    }
}
BENCHMARK(RoomsOfFour)->Iterations(1)->Unit(benchmark::kSecond);
}
