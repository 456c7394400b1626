#pragma once

class SceneBuilder;

namespace Korvane {
/// Adds everything that can appear over all screens: ads, dialogs, toasts and the debug console. They exist as long as the program runs.
void AddOverlays(SceneBuilder& scene);
}
