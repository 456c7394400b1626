#pragma once

class SceneBuilder;

namespace Korvane {
/// What can appear over every screen: dialogs, toasts, the debug console. They live as long as the program.
void AddOverlays(SceneBuilder& scene);
}
