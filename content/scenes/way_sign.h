#pragma once

#include "game/scenery/way_sign.h"

namespace Korvane {
/// Adds a sign above a place that the players have to reach. The caller or the mode sets its text, which says what to do there.
WaySign& AddWaySign(SceneObject& place);
}
