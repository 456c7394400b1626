#include "app/command_line.h"

#include "engine/core/class_name.h"
#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "game/frame/local_time.h"

#include <algorithm>
#include <charconv>

namespace Korvane {
namespace {
/// Reads the value of `--screenshot`, such as "shot.png@4".
CommandLine::Screenshot ReadScreenshot(std::string_view text)
{
    const auto at = text.rfind('@');
    if (at == text.npos || at == 0)
        throw Error("--screenshot needs FILE@SECONDS");
    return {std::string(text.substr(0, at)), ReadNumber(text.substr(at + 1))};
}

template <class Number>
Number ReadInteger(std::string_view text)
{
    Number number{};
    const char* end = text.data() + text.size();
    // `from_chars` stops at the first character that doesn't belong to the number.
    const auto result = std::from_chars(text.data(), end, number);
    if (result.ec != std::errc{} || result.ptr != end)
        throw Error("Not a whole number: \"" + std::string(text) + "\"");
    return number;
}

template <class E>
E ReadEnum(std::string_view name)
{
    const auto value = EnumValue<E>(name);
    if (!value)
        throw Error("There is no " + std::string(ClassName<E>()) + " \"" + std::string(name) + "\"");
    return *value;
}

/// Returns noon of the day, in seconds since 1970.
int64_t ReadNoonOf(std::string_view date)
{
    const auto noon = LocalTime::Read(std::string(date) + " 12:00:00");
    if (!noon)
        throw Error("--date needs YYYY/MM/DD");
    return *noon;
}

void ReadSize(CommandLine& options, std::string_view text)
{
    const auto sides = Split(text, 'x');
    options.Width = ReadInteger<int>(sides.at(0));
    options.Height = ReadInteger<int>(sides.size() > 1 ? sides[1] : "");    // "" raises an error: the height is missing
}

struct Option {
    std::string_view Name;
    std::string_view Value;    // name of the value in the help text; empty if the option takes no value
    std::string_view Help;
    void (*Set)(CommandLine& options, std::string_view value);
};

// clang-format off
constexpr Option Options[] = {
    {"--scene", "NAME", "opens this scene; --scenes alone lists all scenes",
     [](auto& options, auto value) { options.Scene = value; }},
    {"--fast", "", "computes frames of 1/60 s as fast as possible",
     [](auto& options, auto) { options.Fast = true; }},
    {"--seconds", "S", "ends the program after S seconds",
     [](auto& options, auto value) { options.Seconds = ReadNumber(value); }},
    {"--screenshot", "FILE@S", "saves a screenshot after S seconds; may be given several times",
     [](auto& options, auto value) { options.Screenshots.push_back(ReadScreenshot(value)); }},
    {"--input", "FILE", "plays the keys and touches of a script",
     [](auto& options, auto value) { options.Input = value; }},
    {"--seed", "N", "makes random numbers repeatable",
     [](auto& options, auto value) { options.Seed = ReadInteger<unsigned long long>(value); }},
    {"--data", "FOLDER", "keeps the profile in another folder",
     [](auto& options, auto value) { options.Data = value; }},
    {"--date", "YYYY/MM/DD", "sets the clock to noon of this day, to test seasonal events",
     [](auto& options, auto value) { options.Date = ReadNoonOf(value); }},
    {"--services", "ADDRESS", "uses this server for all web services; ./serve starts one",
     [](auto& options, auto value) { options.Services = value; }},
    {"--report", "FILE", "writes frame times and other measurements as JSON",
     [](auto& options, auto value) { options.Report = value; }},
    {"--crowded", "FILE", "writes the texts that players couldn't read in full",
     [](auto& options, auto value) { options.Crowded = value; }},
    {"--sound", "FILE", "records the sound to a file instead of playing it",
     [](auto& options, auto value) { options.Sound = value; }},
    {"--autopilot", "", "plays the match of the scene automatically, then ends the program",
     [](auto& options, auto) { options.Autopilot = true; }},
    {"--career", "MATCHES", "plays matches automatically with the profile in --data, and prints a line for each",
     [](auto& options, auto value) { options.Career = ReadInteger<int>(value); }},
    {"--difficulty", "NAME", "sets the difficulty without the menus",
     [](auto& options, auto value) { options.Difficulty = ReadEnum<Difficulty>(value); }},
    {"--host", "", "opens a room that others can join",
     [](auto& options, auto) { options.Host = true; }},
    {"--join", "ADDRESS", "joins a room that was opened with --host",
     [](auto& options, auto value) { options.Join = value; }},
    {"--size", "1280x720", "opens a window of this size",
     ReadSize},
};
// clang-format on
}

std::string CommandLine::Help()
{
    constexpr size_t DescriptionColumn = 24;
    std::string help;
    for (const auto& option : Options) {
        std::string line = std::string(option.Name) + ' ' + std::string(option.Value);
        // Spaces fill the line up to the description. After a long name, there is only one.
        line.resize(std::max(DescriptionColumn, line.size() + 1), ' ');
        help += line + std::string(option.Help) + '\n';
    }
    return help;
}

CommandLine CommandLine::Read(int count, char** arguments)
{
    CommandLine options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const auto* option = std::ranges::find(Options, name, &Option::Name);
        if (option == std::end(Options))
            throw Error("There is no option \"" + std::string(name) + "\"");
        std::string_view value;
        const bool needsValue = !option->Value.empty();
        if (needsValue) {
            ++i;
            if (i == count)
                throw Error(std::string(name) + " needs a value");
            value = arguments[i];
        }
        option->Set(options, value);
    }
    if (options.Host && !options.Join.empty())
        throw Error("--host and --join exclude each other");
    if (options.Career > 0 && options.Data.empty())
        throw Error("--career needs --data with the folder of the profile; it may be a new one");
    if (options.Fast && (options.Host || !options.Join.empty()))
        throw Error("--fast can't be used with --host or --join: all players in a room need the same time");
    return options;
}
}
