#include "game/frame/service_settings.h"

#include "game/frame/services_file.h"

namespace Korvane {
const ServiceSettings& ServiceSettings::Instance() { return Editable(); }
void ServiceSettings::Use(ServiceSettings settings) { Editable() = std::move(settings); }

void ServiceSettings::UseAllAt(const std::string& address)
{
    auto& settings = Editable();
    settings.WorldTimeAddress = settings.WebApiAddress = settings.FacebookAddress = settings.TwitterAddress = address;
    settings.StorePage = address.empty() ? "" : address + "/store";
}

/// Reads the settings at the first call.
ServiceSettings& ServiceSettings::Editable()
{
    static auto settings = ReadServicesFile<ServiceSettings>("no web service is used");
    return settings;
}

std::string ServiceSettings::IdOf(const std::string& name) const
{
    const auto id = GamesServiceIds.find(name);
    return id == GamesServiceIds.end() ? name : id->second;
}
}
