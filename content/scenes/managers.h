#pragma once

class SceneBuilder;

namespace Korvane {
/// Everything that lives as long as the program: managers, dialogs, the console. What exists already isn't made again.
void AddManagers(SceneBuilder& scene);
}
