#pragma once

#include "engine/storage/record.h"
#include "game/frame/platform_settings.h"

namespace Korvane {
/// What `content/services.json` says of playing with others.
struct RoomServices {
    /// How players prove who they are. The two stronger ways need the web service.
    MultiplayerAuthenticationMethod Authentication = MultiplayerAuthenticationMethod::NoAuthentication;
    /// By region, as `MultiplayerManager::GetRegionToken` calls it: {"eu": "ADDRESS:PORT#FINGERPRINT"}.
    std::map<std::string, std::string> Servers;

    static constexpr auto Fields =
        FieldTable(Field{"multiplayerAuthentication", &RoomServices::Authentication}, Field{"roomServers", &RoomServices::Servers});

    static const RoomServices& Instance() { return InUse(); }
    /// Others from now on, for a trial.
    static void Use(RoomServices services) { InUse() = std::move(services); }

private:
    static RoomServices& InUse();
};
}
