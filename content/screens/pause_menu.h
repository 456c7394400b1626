#pragma once

class SceneBuilder;

namespace Korvane {
/// What lies over a battle while it rests: the pause menu, the options, and the editor of the control layout.
void AddPauseMenu(SceneBuilder& scene);
}
