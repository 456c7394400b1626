#pragma once

class SceneBuilder;

namespace Korvane {
/// Adds the game's own `AdsService`. Instead of an ad, it shows a screen with a progress bar. The player gets the reward for waiting until
/// the bar is full. The panel exists as long as the program runs. `order` is the order of its `ScreenLayer`.
void AddAdsPanel(SceneBuilder& scene, int order);
}
