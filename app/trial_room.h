#pragma once

#include "engine/room/room_client.h"
#include "engine/scene/scenes.h"
#include "server/room_server.h"

#include <optional>
#include <string>
#include <thread>

namespace Korvane {
/// Puts the programs that were started with `--host` and `--join` into one room and one scene. Whenever somebody comes,
/// the scene begins anew for all.
class TrialRoom {
public:
    /// Opens a room on a server of its own. The address for the others goes to the standard output.
    static std::unique_ptr<TrialRoom> Host(std::string scene);
    static std::unique_ptr<TrialRoom> Join(const std::string& address);
    ~TrialRoom();

    /// After each frame: calls and objects wait until the scene they belong to has started.
    void Advance();
    /// The scene begins anew.
    bool IsOpening() const { return m_FramesToStart > 0; }
    /// Errors since his first scene stood: until then he hears of a match that he hasn't seen.
    int ErrorCount() const;
    /// Why there is no room to play in; empty while there is hope.
    const std::string& Failure() const { return m_Failure; }

private:
    TrialRoom() = default;
    void Connect(const std::string& address);
    void Open(const std::string& scene);

    std::optional<RoomServer> m_Server;
    std::thread m_ServerThread;
    int m_FramesToStart = 0;
    bool m_HasEntered = false;
    std::optional<int> m_EarlyErrors;    // none before the first scene
    std::string m_Failure;
};
}
