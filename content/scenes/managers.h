#pragma once

class SceneBuilder;

/// Everything that lives as long as the program: managers, dialogs, the console. What exists already isn't made again.
void AddManagers(SceneBuilder& scene);
