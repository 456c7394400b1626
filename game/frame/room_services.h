#pragma once

#include "engine/storage/record.h"
#include "game/frame/platform_settings.h"

namespace Korvane {
/// The settings for online rooms in `content/services.json`.
struct RoomServices {
    /// How players prove their identity. `Registration` and `CustomAuthentication` need the web service.
    MultiplayerAuthenticationMethod Authentication = MultiplayerAuthenticationMethod::NoAuthentication;
    /// The server of each region: {"eu": "ADDRESS:PORT#FINGERPRINT"}. The keys are those of `MultiplayerManager::GetRegionToken`.
    std::map<std::string, std::string> Servers;

    static constexpr auto Fields =
        FieldTable(Field{"multiplayerAuthentication", &RoomServices::Authentication}, Field{"roomServers", &RoomServices::Servers});

    static const RoomServices& Instance() { return Editable(); }
    /// Replaces the settings. Only for tests.
    static void Use(RoomServices services) { Editable() = std::move(services); }

private:
    static RoomServices& Editable();
};
}
