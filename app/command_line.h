#pragma once

#include "game/kinds/difficulty.h"

#include <optional>
#include <string>
#include <vector>

namespace Korvane {
/// The options of the command line, which are meant for tests, benchmarks and screenshots. All of them also work without a display.
struct CommandLine {
    struct Screenshot {
        std::string File;
        double At;    // seconds since the start
    };

    // One field for each option. `command_line.cpp` describes the options.
    std::string Scene;
    bool Fast = false;
    std::optional<double> Seconds;
    std::vector<Screenshot> Screenshots;
    std::string Input;
    std::optional<unsigned long long> Seed;
    std::string Data;
    std::optional<int64_t> Date;
    std::string Services;
    std::string Report;
    std::string Crowded;
    std::string Sound;
    bool Autopilot = false;
    int Career = 0;    // number of matches; 0: off
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    bool Host = false;
    std::string Join;
    int Width = 0, Height = 0;    // of the window in pixels; 0: chosen to fit the screen

    static std::string Help();
    /// Reads the arguments of `main`. Raises an error that describes the mistake if they are invalid.
    static CommandLine Read(int count, char** arguments);
};
}
