#pragma once

#include "game/kinds/difficulty.h"

#include <optional>
#include <string>
#include <vector>

namespace Korvane {
/// What can be asked of the program for tests, benchmarks and pictures. Everything works without a display.
struct TrialOptions {
    struct Screenshot {
        std::string File;
        double At;    // seconds
    };

    // One for each option; `trial_options.cpp` says what they do.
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
    int Career = 0;    // matches
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;
    bool Host = false;
    std::string Join;
    int Width = 0, Height = 0;    // 0: what fits the screen

    /// All options, a line each.
    static std::string Help();
    /// Raises an error that says what is wrong.
    static TrialOptions Read(int count, char** arguments);
};
}
