#include "game/frame/room_services.h"

#include "game/frame/services_file.h"

namespace Korvane {
/// Reads the settings at the first call.
RoomServices& RoomServices::Editable()
{
    static auto services = ReadServicesFile<RoomServices>("online rooms are only possible on servers whose address players enter");
    return services;
}
}
