#pragma once

#include "game/kinds/difficulty.h"

#include <optional>
#include <string>
#include <vector>

/// What can be asked of the program for tests, benchmarks and pictures. Everything works without a display.
struct TrialOptions {
    struct Screenshot {
        std::string File;
        double At;    // seconds
    };

    std::string Scene;                         // --scene NAME
    bool Fast = false;                         // --fast: frames as fast as they compute, 1/60 s each
    std::optional<double> Seconds;             // --seconds S
    std::vector<Screenshot> Screenshots;       // --screenshot FILE@S, repeatable
    std::string Input;                         // --input FILE
    std::optional<unsigned long long> Seed;    // --seed N
    std::string Data;                          // --data DIR
    std::optional<int64_t> Date;               // --date 2026/10/30: noon of another day, for seasons and calendars
    std::string Services;                      // --services ADDRESS: time, codes, tickets and pages, as ./serve offers them
    std::string Report;                        // --report FILE
    std::string Crowded;                       // --crowded FILE: the texts that didn't fit their control
    std::string Sound;                         // --sound FILE: what would be heard
    bool Autopilot = false;                    // --autopilot: code plays the scene's match; the run ends with it
    int Career = 0;                            // --career MATCHES: code plays a profile's first matches, one a row
    Korvane::Difficulty Difficulty = Korvane::Difficulty::Easy;    // --difficulty NAME, without the menus
    bool Host = false;                                             // --host: opens a room that others join
    std::string Join;                                              // --join ADDRESS: shares the host's room and scene
    int Width = 0, Height = 0;                                     // --size 1280x720; otherwise what fits the screen

    static constexpr const char* Help =
        "korvane [--scene NAME] [--fast] [--seconds S] [--screenshot FILE@S]... [--input FILE] [--seed N]\n"
        "        [--data DIR] [--report FILE] [--crowded FILE] [--sound FILE] [--size WIDTHxHEIGHT]\n"
        "        [--date YYYY/MM/DD] [--services ADDRESS] [--autopilot | --career MATCHES] [--difficulty NAME]\n"
        "        [--host | --join ADDRESS]\n"
        "korvane --scenes    names them all\n";

    /// Raises an error that says what is wrong.
    static TrialOptions Read(int count, char** arguments);
};
