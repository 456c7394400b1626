#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
/// A fixed gun that fights by itself, for example a sentry gun or an enemy bunker.
class StationaryVehicleCharacterController : public VehicleBase {};
}
