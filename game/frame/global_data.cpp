#include "game/frame/global_data.h"

#include "engine/core/time.h"
#include "engine/platform/device.h"
#include "engine/web/web.h"
#include "game/frame/game_settings.h"
#include "game/frame/local_time.h"
#include "game/frame/prefs_data.h"
#include "game/frame/routine_host.h"
#include "game/frame/service_settings.h"
#include "game/kinds/modes.h"

#include <regex>

namespace Korvane {
namespace {
bool g_IsWorldDateLoaded = false;
Event<> g_OnWorldDateLoaded;

struct WorldTimeData {
    std::string datetime;
    static constexpr auto Fields = FieldTable(Field{"datetime", &WorldTimeData::datetime});
};

void SetWorldDate(std::chrono::local_seconds date)
{
    GlobalData::WorldDateTime = date;
    g_IsWorldDateLoaded = true;
    g_OnWorldDateLoaded.Raise();
}

void UseDateOfMachine() { SetWorldDate(*GlobalData::ParseWorldTimeData(LocalTime::Text(Time::UnixSeconds()))); }

bool IsRunning(const GameSettings::GameEvent& event)
{
    const int year = GlobalData::WorldYear();
    const int64_t now = GlobalData::WorldDateTime.time_since_epoch().count();
    return g_IsWorldDateLoaded && now >= event.GetStartDate(year) && now <= event.GetEndDate(year);
}
}

PerkType GlobalData::GetCurrentPerkType() { return ActivePerk.value_or(PrefsData::CachedPerk.Get()); }

std::string GlobalData::GetSceneNameByGameMode(Korvane::GameMode mode)
{
    const std::string name = EnumName(mode);
    if (mode == GameMode::None || !EnumValue<Korvane::GameMode>(name))
        throw Error("Invalid Game Mode: " + name);
    return mode == GameMode::Onslaught ? "OnSlaught" : name;    // the only scene that is spelled differently
}

float GlobalData::GetRewardBoost()
{
    const auto matches = static_cast<float>(GenuineGamePlay);    // those that were cleared or brought enough kills
    return std::min(GameSettings::RewardBoostStep * matches, GameSettings::MaxRewardBoost);
}

bool GlobalData::WorldDateLoaded() { return g_IsWorldDateLoaded; }
Event<>& GlobalData::OnWorldDateLoaded() { return g_OnWorldDateLoaded; }

void GlobalData::LoadWorldDateTime()
{
    if (Device::HasNetwork())
        RoutineHost::Instance().Start(CoLoadWorldTime());
    else
        UseDateOfMachine();    // each time: midnight may have passed, and the main menu waits for the event
}

/// Sets `WorldDateTime` to the date from a web service or, without a valid answer, to the date of this machine.
Routine GlobalData::CoLoadWorldTime()
{
    g_IsWorldDateLoaded = false;
    constexpr const char* TimeAtCaller = "/api/ip";    // the service finds the caller's time zone by the IP address
    const auto& address = ServiceSettings::Instance().WorldTimeAddress;
    // A request to an empty address fails immediately.
    const WebReply reply = co_await Web::Get(address.empty() ? "" : address + TimeAtCaller);
    if (reply.Status != 200) {
        Log::Line("The world time service doesn't answer. Status Code: " + std::to_string(reply.Status));
        UseDateOfMachine();
        co_return;
    }
    WorldTimeData data;
    Records::FromText(reply.Body, data);
    const auto time = ParseWorldTimeData(data.datetime);
    if (!time) {
        Log::Warning("The answer of the world time service contains no time");
        UseDateOfMachine();
        co_return;
    }
    SetWorldDate(*time);
}

/// Reads date and time from a text like "2021-12-24T13:45:30.123456+09:00", and ignores the rest. Returns nullopt if they are missing.
std::optional<std::chrono::local_seconds> GlobalData::ParseWorldTimeData(const std::string& datetime)
{
    using namespace std::chrono;
    static const std::regex pattern(R"(^(\d{4})[-/](\d{2})[-/](\d{2}).*?(\d{2}):(\d{2}):(\d{2}))");
    std::smatch match;
    constexpr size_t MaxLength = 64;    // std::regex recurses with each character: a very long answer would overflow the stack
    if (datetime.size() > MaxLength || !std::regex_search(datetime, match, pattern))
        return std::nullopt;
    const auto number = [&](size_t group) { return std::stoi(match[group]); };
    const auto date = year(number(1)) / number(2) / number(3);
    if (!date.ok())
        return std::nullopt;
    return local_days(date) + hours(number(4)) + minutes(number(5)) + seconds(number(6));
}

int GlobalData::WorldYear() { return int{std::chrono::year_month_day(floor<std::chrono::days>(WorldDateTime)).year()}; }
bool GlobalData::IsChristmas() { return IsRunning(GameSettings::GameEvents::Christmas); }
bool GlobalData::IsHalloween() { return IsRunning(GameSettings::GameEvents::Halloween); }
}
