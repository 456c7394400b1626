#pragma once

#include "engine/room/room_client.h"
#include "engine/scene/scenes.h"
#include "server/room_server.h"

#include <optional>
#include <string>
#include <thread>

namespace Korvane {
/// Connects the programs that were started with `--host` and `--join`: they play the same scene in one room. When another program joins,
/// the scene starts again for all.
class TrialRoom {
public:
    /// Starts a room server, opens a room on it, and prints the address that other players need.
    static std::unique_ptr<TrialRoom> Host(std::string scene);
    static std::unique_ptr<TrialRoom> Join(const std::string& address);
    ~TrialRoom();

    /// Must be called after each frame. Messages from the room are held back until the scene that they belong to has started.
    void Advance();
    /// Whether the scene is starting, for the first time or again.
    bool IsOpening() const { return m_FramesToStart > 0; }
    /// Returns the number of errors logged since the first scene was opened. Earlier errors don't count, because this program may receive
    /// messages about a match that it hasn't loaded yet.
    int ErrorCount() const;
    /// Returns why the program couldn't enter the room. Empty while there is no failure.
    const std::string& Failure() const { return m_Failure; }

private:
    TrialRoom() = default;
    void Connect(const std::string& address);
    void Open(const std::string& scene);

    std::optional<RoomServer> m_Server;
    std::thread m_ServerThread;
    int m_FramesToStart = 0;
    bool m_HasEntered = false;
    std::optional<int> m_ErrorsBeforeFirstScene;    // null until the first scene is opened
    std::string m_Failure;
};
}
