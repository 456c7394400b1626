#include "game/frame/service_settings.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"

namespace Korvane {
const ServiceSettings& ServiceSettings::Instance() { return InUse(); }
void ServiceSettings::Use(ServiceSettings settings) { InUse() = std::move(settings); }

void ServiceSettings::UseAllAt(const std::string& address)
{
    auto& settings = InUse();
    settings.WorldTimeAddress = settings.WebApiAddress = settings.FacebookAddress = settings.TwitterAddress = address;
    settings.StorePage = address.empty() ? "" : address + "/store";
}

ServiceSettings& ServiceSettings::InUse()
{
    static ServiceSettings settings = [] {
        ServiceSettings read;
        const auto text = Assets::ReadText("services.json");
        if (text && !Records::FromText(*text, read))
            Log::Error("services.json can't be read; no service answers");
        return read;
    }();
    return settings;
}

std::string ServiceSettings::IdOf(const std::string& name) const
{
    const auto id = GamesServiceIds.find(name);
    return id == GamesServiceIds.end() ? name : id->second;
}
}
