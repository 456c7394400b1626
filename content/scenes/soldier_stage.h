#pragma once

#include "engine/scene/scenes.h"

namespace Korvane {
class PreviewCharacter;
}

/// The player's soldier, large before one of the places, for screens that show him. `aside` counts units from the middle of
/// the picture.
Ref<Korvane::PreviewCharacter> AddSoldierStage(SceneBuilder& scene, std::string_view place, float aside);
