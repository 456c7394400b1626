#include "game/frame/room_services.h"

#include "engine/core/assets.h"
#include "engine/core/log.h"

namespace Korvane {
RoomServices& RoomServices::InUse()
{
    static RoomServices services = [] {
        RoomServices read;
        const auto text = Assets::ReadText("services.json");
        if (text && !Records::FromText(*text, read))
            Log::Error("services.json can't be read; players meet only by addresses that they know");
        return read;
    }();
    return services;
}
}
