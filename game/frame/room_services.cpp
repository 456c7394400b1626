#include "game/frame/room_services.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"

namespace Korvane {
/// Reads the settings at the first call. Without services.json, they keep their defaults.
RoomServices& RoomServices::Current()
{
    static RoomServices services = [] {
        RoomServices loaded;
        const auto text = Assets::ReadText("services.json");
        if (text && !Records::FromText(*text, loaded))
            Log::Error("services.json can't be read; online rooms are only possible on servers whose address players enter");
        return loaded;
    }();
    return services;
}
}
