#include "server/invitation.h"
#include "server/room_server.h"
#include "tools/trial_web/trial_web.h"

#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <optional>

namespace {
RoomServer* g_Server = nullptr;

/// Lets this program open as many files as the system allows. Returns how many connections are possible then: each counts as a file.
int RaiseFileLimit()
{
    constexpr rlim_t FilesOfServer = 32;      // files that the server opens besides its connections, with some to spare
    constexpr rlim_t MaxFiles = 1'000'000;    // the system's limit may be infinite, which doesn't fit into an `int`
    rlimit limit{};
    getrlimit(RLIMIT_NOFILE, &limit);
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &limit);
    const rlim_t openFiles = std::clamp(limit.rlim_cur, FilesOfServer + 1, MaxFiles);
    return static_cast<int>(openFiles - FilesOfServer);
}

/// Explains how players connect to the server.
void PrintInvitation(const RoomServer& server)
{
    const auto lines = Invitations(server);    // one for each address of this machine, the most promising first
    std::puts("Rooms are open. Send this line to your friends: they enter it in the game, under Multiplayer, and so do you.\n");
    std::puts(lines.front().c_str());
    if (lines.size() > 1)
        std::puts("\nIf somebody can't connect with it, try these:\n");
    for (size_t i = 1; i < lines.size(); ++i)
        std::puts(lines[i].c_str());
    std::printf("\nIf nobody can connect, this machine's firewall has to let TCP port %d in.\n"
                "For friends outside your home, your router has to forward that port to this machine. Replace the address at the\n"
                "beginning of the line by the one that your router has on the internet.\n",
                server.Port());
}
}

int main(int count, char** arguments)
{
    if (count != 2) {
        std::fputs("korvane_server SETTINGS\n", stderr);
        return 1;
    }
    try {
        auto settings = ServerSettings::Read(arguments[1]);
        const int maxConnectionsOfSystem = RaiseFileLimit();    // each connection counts as an open file
        settings.MaxConnections = std::min(settings.MaxConnections, maxConnectionsOfSystem);
        RoomServer server(settings);
        std::optional<TrialWeb> web;
        if (settings.TrialWebPort != 0)
            web.emplace(settings.TrialWebPort);
        g_Server = &server;    // global, because signal handlers can't capture anything
        for (const int signal : {SIGINT, SIGTERM})
            std::signal(signal, [](int) { g_Server->Stop(); });
        PrintInvitation(server);
        if (web)
            std::printf("Web services for trials answer at %s\n", web->Address().c_str());
        std::fflush(stdout);
        server.Run();
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "korvane_server: %s\n", error.what());
        return 1;
    }
}
