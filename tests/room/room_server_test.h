#pragma once

#include "engine/room/room_client.h"
#include "engine/storage/digest.h"
#include "server/room_server.h"
#include "tests/scene_test.h"

#include <chrono>
#include <filesystem>
#include <thread>
#include <unistd.h>

/// A test with its own room server, the game's main client and any number of bare clients.
class RoomServerTest : public SceneTest {
protected:
    explicit RoomServerTest(ServerSettings settings = {}) : m_Server(WithFiles(std::move(settings))), m_Thread([this] { m_Server.Run(); })
    {
    }
    ~RoomServerTest() override
    {
        RoomClient::Main().Disconnect();
        m_Server.Stop();
        m_Thread.join();
    }

    std::string Address() const { return "127.0.0.1:" + std::to_string(m_Server.Port()) + "#" + m_Server.Fingerprint(); }

    /// Runs frames until the condition holds. Returns false if it doesn't within 30 seconds.
    template <class Condition>
    bool Until(Condition condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30);
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            Pass();
        }
        return true;
    }
    void Pass()
    {
        Frames(1);
        for (const auto& client : m_Bare) {
            client->Deliver();
            client->Flush();
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    RoomClient& Connect(RoomClient& client, const std::string& nickname, const std::string& game = "Korvane 1")
    {
        client.SetNickname(nickname);
        client.Connect(Address(), game);
        EXPECT_TRUE(Until([&] { return client.IsConnected(); }));
        return client;
    }
    /// Connects a new bare client whose device id is derived from its nickname.
    RoomClient& Connect(const std::string& nickname, const std::string& game = "Korvane 1")
    {
        auto& client = *m_Bare.emplace_back(std::make_unique<RoomClient>());
        client.SetDevice(Digest(nickname));
        return Connect(client, nickname, game);
    }
    RoomClient& Join(RoomClient& client, const std::string& room)
    {
        client.JoinRoom(room);
        EXPECT_TRUE(Until([&] { return client.IsInRoom(); }));
        return client;
    }
    RoomClient& Create(RoomClient& client, const std::string& room, RoomSettings settings = {})
    {
        client.CreateRoom(room, std::move(settings));
        EXPECT_TRUE(Until([&] { return client.IsInRoom(); }));
        return client;
    }

    std::vector<std::unique_ptr<RoomClient>> m_Bare;
    RoomServer m_Server;

private:
    static ServerSettings WithFiles(ServerSettings settings)
    {
        settings.Port = 0;
        settings.Certificate = std::filesystem::temp_directory_path() / ("korvane_test_" + std::to_string(getpid()) + ".pem");
        std::filesystem::remove(settings.Certificate);
        return settings;
    }

    std::thread m_Thread;
};
