#pragma once

#include "engine/drawing/camera.h"

namespace Korvane::Graphic {
/// Lets `GraphicManager` apply the player's graphics settings to the camera on the same object.
class PostProcessingHandler : public Component {
public:
    PostEffects& Effects() { return Get<Camera>()->m_Effects; }

private:
    void OnCreate() override;
    void OnDestroy() override;
};
}
