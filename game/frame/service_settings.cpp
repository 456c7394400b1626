#include "game/frame/service_settings.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"

namespace Korvane {
const ServiceSettings& ServiceSettings::Instance() { return Current(); }
void ServiceSettings::Use(ServiceSettings settings) { Current() = std::move(settings); }

void ServiceSettings::UseAllAt(const std::string& address)
{
    auto& settings = Current();
    settings.WorldTimeAddress = settings.WebApiAddress = settings.FacebookAddress = settings.TwitterAddress = address;
    settings.StorePage = address.empty() ? "" : address + "/store";
}

/// Reads the settings at the first call. Without services.json, they keep their defaults.
ServiceSettings& ServiceSettings::Current()
{
    static ServiceSettings settings = [] {
        ServiceSettings loaded;
        const auto text = Assets::ReadText("services.json");
        if (text && !Records::FromText(*text, loaded))
            Log::Error("services.json can't be read; no web service is used");
        return loaded;
    }();
    return settings;
}

std::string ServiceSettings::IdOf(const std::string& name) const
{
    const auto id = GamesServiceIds.find(name);
    return id == GamesServiceIds.end() ? name : id->second;
}
}
