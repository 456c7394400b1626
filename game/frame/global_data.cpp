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

void TakeDate(std::chrono::local_seconds date)
{
    GlobalData::WorldDateTime = date;
    g_IsWorldDateLoaded = true;
    g_OnWorldDateLoaded.Raise();
}

void TakeMachineDate() { TakeDate(*GlobalData::ParseWorldTimeData(LocalTime::Text(Time::UnixSeconds()))); }

bool IsSeason(const GameSettings::GameEvent& event)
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
    return mode == GameMode::Onslaught ? "OnSlaught" : name;
}

float GlobalData::GetRewardBoost()
{
    return std::min(GameSettings::RewardBoostStep * static_cast<float>(GenuineGamePlay), GameSettings::MaxRewardBoost);
}

bool GlobalData::WorldDateLoaded() { return g_IsWorldDateLoaded; }
Event<>& GlobalData::OnWorldDateLoaded() { return g_OnWorldDateLoaded; }

void GlobalData::LoadWorldDateTime()
{
    if (Device::HasNetwork())
        RoutineHost::Instance().Start(CoLoadWorldTime());
    else if (!g_IsWorldDateLoaded)
        TakeMachineDate();
}

Routine GlobalData::CoLoadWorldTime()
{
    g_IsWorldDateLoaded = false;
    const auto& address = ServiceSettings::Instance().WorldTimeAddress;
    const WebReply reply = co_await Web::Get(address.empty() ? "" : address + "/api/ip");
    if (reply.Status != 200) {
        Log::Line("No service tells the world time. Status Code: " + std::to_string(reply.Status));
        TakeMachineDate();
        co_return;
    }
    WorldTimeData data;
    Records::FromText(reply.Body, data);
    const auto time = ParseWorldTimeData(data.datetime);
    if (!time) {
        Log::Warning("The world time service answers without a time");
        TakeMachineDate();
        co_return;
    }
    TakeDate(*time);
}

std::optional<std::chrono::local_seconds> GlobalData::ParseWorldTimeData(const std::string& datetime)
{
    using namespace std::chrono;
    static const std::regex pattern(R"(^(\d{4})[-/](\d{2})[-/](\d{2}).*?(\d{2}):(\d{2}):(\d{2}))");
    std::smatch match;
    constexpr size_t Longest = 64;    // letters: an expression walks deeper with each one, and a service may send anything
    if (datetime.size() > Longest || !std::regex_search(datetime, match, pattern))
        return std::nullopt;
    const auto part = [&](size_t number) { return std::stoi(match[number]); };
    const auto date = year(part(1)) / part(2) / part(3);
    if (!date.ok())
        return std::nullopt;
    return local_days(date) + hours(part(4)) + minutes(part(5)) + seconds(part(6));
}

int GlobalData::WorldYear() { return int{std::chrono::year_month_day(floor<std::chrono::days>(WorldDateTime)).year()}; }
bool GlobalData::IsChristmas() { return IsSeason(GameSettings::GameEvents::Christmas); }
bool GlobalData::IsHalloween() { return IsSeason(GameSettings::GameEvents::Halloween); }
}
