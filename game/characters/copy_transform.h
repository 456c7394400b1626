#pragma once

#include "engine/scene/component.h"

namespace Korvane::Utility {
/// Copies the position and rotation of `Target` in each frame, as long as the target exists.
class CopyTransform : public Component {
public:
    Ref<SceneObject> Target;

private:
    void OnFrame() override;
};
}
