#include "tests/programs/player_process.h"

#include "engine/storage/files.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <iostream>

namespace {
/// Starts a process that plays. The host writes the address of its room into the pipe, from which the guest reads it.
pid_t Begin(float maxSeconds, const PlayerProcess::Play& play, Role role, const int (&pipe)[2] = {-1, -1})
{
    const pid_t process = fork();
    if (process != 0)
        return process;
    if (role == Role::Host)
        dup2(pipe[1], STDOUT_FILENO);
    if (role == Role::Guest)
        dup2(pipe[0], STDIN_FILENO);
    close(pipe[0]);
    close(pipe[1]);
    alarm(static_cast<unsigned>(maxSeconds));
    const auto folder = std::filesystem::temp_directory_path() / ("korvane-player-" + std::to_string(getpid()));
    Files::SetFolder(folder);
    const bool isWell = play(role);
    Files::Flush();
    std::filesystem::remove_all(folder);
    std::exit(isWell ? EXIT_SUCCESS : EXIT_FAILURE);
}

bool EndsWell(pid_t process)
{
    int status = 0;
    waitpid(process, &status, 0);
    if (WIFSIGNALED(status))
        std::fprintf(stderr, "%s\n", WTERMSIG(status) == SIGALRM ? "Stuck" : strsignal(WTERMSIG(status)));
    return WIFEXITED(status) && WEXITSTATUS(status) == EXIT_SUCCESS;
}
}

bool PlayerProcess::PlayAlone(float maxSeconds, const Play& play) { return EndsWell(Begin(maxSeconds, play, Role::Alone)); }

bool PlayerProcess::PlayWithGuest(float maxSeconds, const Play& play)
{
    int invitation[2];
    if (pipe(invitation) != 0)
        return false;
    const pid_t host = Begin(maxSeconds, play, Role::Host, invitation), guest = Begin(maxSeconds, play, Role::Guest, invitation);
    close(invitation[0]);
    close(invitation[1]);
    const bool isHostWell = EndsWell(host);
    return EndsWell(guest) && isHostWell;
}

std::unique_ptr<TrialRoom> PlayerProcess::Enter(Role role, const std::string& scene)
{
    if (role == Role::Host)
        return TrialRoom::Host(scene);
    if (role == Role::Alone) {
        Scenes::Load(scene);
        return nullptr;
    }
    std::string invitation;
    std::getline(std::cin, invitation);
    return TrialRoom::Join("127.0.0.1" + invitation.substr(invitation.rfind(':')));
}
