#include "app/trial_options.h"

#include "engine/core/class_name.h"
#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "game/frame/local_time.h"

#include <algorithm>
#include <charconv>

namespace Korvane {
namespace {
/// "shot.png@4"
TrialOptions::Screenshot ReadScreenshot(std::string_view text)
{
    const auto at = text.rfind('@');
    if (at == text.npos || at == 0)
        throw Error("--screenshot needs FILE@SECONDS");
    return {std::string(text.substr(0, at)), ReadNumber(text.substr(at + 1))};
}

template <class Number>
Number ReadWhole(std::string_view text)
{
    Number number{};
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, number).ptr != end || text.empty())
        throw Error("Not a whole number: \"" + std::string(text) + "\"");
    return number;
}

template <class E>
E ReadName(std::string_view text)
{
    const auto value = EnumValue<E>(text);
    if (!value)
        throw Error("There is no " + std::string(ClassName<E>()) + " \"" + std::string(text) + "\"");
    return *value;
}

int64_t ReadNoonOf(std::string_view date)
{
    const auto noon = LocalTime::Read(std::string(date) + " 12:00:00");
    if (!noon)
        throw Error("--date needs YYYY/MM/DD");
    return *noon;
}

void ReadSize(TrialOptions& options, std::string_view text)
{
    const auto sides = Split(text, 'x');
    options.Width = ReadWhole<int>(sides.at(0));
    options.Height = ReadWhole<int>(sides.size() > 1 ? sides[1] : "");
}

struct Option {
    std::string_view Name;
    std::string_view Value;    // as the help calls it; an option without one is a switch
    std::string_view Help;
    void (*Set)(TrialOptions& options, std::string_view value);
};

// clang-format off
constexpr Option Options[] = {
    {"--scene", "NAME", "opens this scene; --scenes alone names them all",
     [](auto& options, auto value) { options.Scene = value; }},
    {"--fast", "", "computes frames of 1/60 s as fast as it can",
     [](auto& options, auto) { options.Fast = true; }},
    {"--seconds", "S", "ends after so many seconds",
     [](auto& options, auto value) { options.Seconds = ReadNumber(value); }},
    {"--screenshot", "FILE@S", "takes a picture after so many seconds; may be given several times",
     [](auto& options, auto value) { options.Screenshots.push_back(ReadScreenshot(value)); }},
    {"--input", "FILE", "plays the keys and touches of a script",
     [](auto& options, auto value) { options.Input = value; }},
    {"--seed", "N", "makes chance repeatable",
     [](auto& options, auto value) { options.Seed = ReadWhole<unsigned long long>(value); }},
    {"--data", "FOLDER", "keeps the profile in another folder",
     [](auto& options, auto value) { options.Data = value; }},
    {"--date", "YYYY/MM/DD", "begins at noon of another day, for seasons and calendars",
     [](auto& options, auto value) { options.Date = ReadNoonOf(value); }},
    {"--services", "ADDRESS", "asks this server for time, codes, tickets and pages, as ./serve offers them",
     [](auto& options, auto value) { options.Services = value; }},
    {"--report", "FILE", "writes the times of the frames",
     [](auto& options, auto value) { options.Report = value; }},
    {"--crowded", "FILE", "writes the texts that didn't fit their control",
     [](auto& options, auto value) { options.Crowded = value; }},
    {"--sound", "FILE", "writes what would be heard",
     [](auto& options, auto value) { options.Sound = value; }},
    {"--autopilot", "", "has code play the scene's match, and ends with it",
     [](auto& options, auto) { options.Autopilot = true; }},
    {"--career", "MATCHES", "has code play the first matches of the profile in --data, one a row",
     [](auto& options, auto value) { options.Career = ReadWhole<int>(value); }},
    {"--difficulty", "NAME", "sets the difficulty without the menus",
     [](auto& options, auto value) { options.Difficulty = ReadName<Difficulty>(value); }},
    {"--host", "", "opens a room that others join",
     [](auto& options, auto) { options.Host = true; }},
    {"--join", "ADDRESS", "joins such a room, in the host's scene",
     [](auto& options, auto value) { options.Join = value; }},
    {"--size", "1280x720", "opens a window of this size",
     ReadSize},
};
// clang-format on
}

std::string TrialOptions::Help()
{
    constexpr size_t Column = 24;
    std::string help;
    for (const auto& option : Options) {
        std::string line = std::string(option.Name) + ' ' + std::string(option.Value);
        line.resize(std::max(Column, line.size() + 1), ' ');
        help += line + std::string(option.Help) + '\n';
    }
    return help;
}

TrialOptions TrialOptions::Read(int count, char** arguments)
{
    TrialOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const auto* option = std::ranges::find(Options, name, &Option::Name);
        if (option == std::end(Options))
            throw Error("There is no option \"" + std::string(name) + "\"");
        if (!option->Value.empty() && ++i == count)
            throw Error(std::string(name) + " needs a value");
        option->Set(options, option->Value.empty() ? "" : arguments[i]);
    }
    if (options.Host && !options.Join.empty())
        throw Error("--host and --join exclude each other");
    if (options.Career > 0 && options.Data.empty())
        throw Error("--career begins with the profile in --data, which may be a new folder");
    if (options.Fast && (options.Host || !options.Join.empty()))
        throw Error("Players share one time: --fast doesn't go with --host or --join");
    return options;
}
}
