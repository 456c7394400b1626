#pragma once

class SceneBuilder;

namespace Korvane {
/// Adds everything that exists as long as the program runs: managers, dialogs and the debug console. Every scene calls this function, but
/// only the first one adds them.
void AddManagers(SceneBuilder& scene);
}
