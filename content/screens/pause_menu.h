#pragma once

class SceneBuilder;

namespace Korvane {
/// Adds the pause menu of a battle, and the screens that open from it.
void AddPauseMenu(SceneBuilder& scene);
}
