#include "server/invitation.h"
#include "server/room_server.h"
#include "tools/trial_web/trial_web.h"

#include <sys/resource.h>

#include <csignal>
#include <cstdio>
#include <optional>

namespace {
RoomServer* g_Server = nullptr;

/// Each player takes a file of the system, which allows few unless it is asked. Returns for how many players they last.
int AllowManyFiles()
{
    constexpr rlim_t Own = 32, Most = 1'000'000;    // files
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    return static_cast<int>(std::clamp(files.rlim_cur, Own + 1, Most) - Own);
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
        settings.MaxConnections = std::min(settings.MaxConnections, AllowManyFiles());
        RoomServer server(settings);
        std::optional<TrialWeb> web;
        if (settings.TrialWebPort != 0)
            web.emplace(settings.TrialWebPort);
        g_Server = &server;
        for (const int signal : {SIGINT, SIGTERM})
            std::signal(signal, [](int) { g_Server->Stop(); });
        std::puts("Rooms are open. Send this line to your friends: they enter it in the game, under Multiplayer, and so do you.\n");
        const auto lines = Invitations(server);
        for (size_t i = 0; i < lines.size(); ++i)
            std::printf("%s%s\n", i == 1 ? "\nOr, for whom nobody answers there:\n\n" : "", lines[i].c_str());
        std::printf("\nIf nobody gets through, this machine's firewall has to let TCP port %d in.\n"
                    "For friends elsewhere, the router has to pass that port on to this machine, and its own address, as the\n"
                    "internet sees it, takes the place of the one in the line.\n",
                    server.Port());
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
