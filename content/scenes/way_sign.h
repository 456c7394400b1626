#pragma once

#include "game/scenery/way_sign.h"

namespace Korvane {
/// A sign above a place that has to be reached. Who knows what is to be done there writes it.
WaySign& AddWaySign(SceneObject& place);
}
