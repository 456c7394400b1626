#pragma once

class SceneBuilder;

namespace Korvane {
/// In place of a film that is watched for a reward, a notice over the whole screen: whoever waits has earned it. It lives as
/// long as the program.
void AddAdsPanel(SceneBuilder& scene, int order);
}
