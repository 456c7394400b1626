#pragma once

#include "game/ai/vehicle_base.h"

namespace Korvane {
/// A gun that holds its place and fights by itself: sentry guns, and the bunkers of the enemy.
class StationaryVehicleCharacterController : public VehicleBase {};
}
