#include "app/trial_options.h"

#include "engine/core/class_name.h"
#include "engine/core/error.h"
#include "engine/core/text_reader.h"
#include "game/frame/local_time.h"

#include <charconv>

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
}

TrialOptions TrialOptions::Read(int count, char** arguments)
{
    TrialOptions options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const auto value = [&]() -> std::string_view {
            if (i + 1 >= count)
                throw Error(std::string(name) + " needs a value");
            return arguments[++i];
        };
        if (name == "--fast")
            options.Fast = true;
        else if (name == "--scene")
            options.Scene = value();
        else if (name == "--seconds")
            options.Seconds = ReadNumber(value());
        else if (name == "--screenshot")
            options.Screenshots.push_back(ReadScreenshot(value()));
        else if (name == "--input")
            options.Input = value();
        else if (name == "--seed")
            options.Seed = ReadWhole<unsigned long long>(value());
        else if (name == "--data")
            options.Data = value();
        else if (name == "--date") {
            options.Date = Korvane::LocalTime::Read(std::string(value()) + " 12:00:00");
            if (!options.Date)
                throw Error("--date needs YYYY/MM/DD");
        } else if (name == "--services")
            options.Services = value();
        else if (name == "--report")
            options.Report = value();
        else if (name == "--crowded")
            options.Crowded = value();
        else if (name == "--sound")
            options.Sound = value();
        else if (name == "--autopilot")
            options.Autopilot = true;
        else if (name == "--career")
            options.Career = ReadWhole<int>(value());
        else if (name == "--difficulty")
            options.Difficulty = ReadName<Korvane::Difficulty>(value());
        else if (name == "--host")
            options.Host = true;
        else if (name == "--join")
            options.Join = value();
        else if (name == "--size") {
            const auto sides = Split(value(), 'x');
            options.Width = ReadWhole<int>(sides.at(0));
            options.Height = ReadWhole<int>(sides.size() > 1 ? sides[1] : "");
        } else {
            throw Error("There is no option \"" + std::string(name) + "\"");
        }
    }
    if (options.Host && !options.Join.empty())
        throw Error("--host and --join exclude each other");
    if (options.Career > 0 && options.Data.empty())
        throw Error("--career begins with the profile in --data, which may be a new folder");
    if (options.Fast && (options.Host || !options.Join.empty()))
        throw Error("Players share one time: --fast doesn't go with --host or --join");
    return options;
}
