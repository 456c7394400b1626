#pragma once

#include "engine/drawing/camera.h"

namespace Korvane::Graphic {
/// Puts the camera beside it under the player's graphics settings.
class PostProcessingHandler : public Component {
public:
    PostEffects& Effects() { return Get<Camera>()->m_Effects; }

private:
    void OnCreate() override;
    void OnDestroy() override;
};
}
