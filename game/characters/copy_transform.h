#pragma once

#include "engine/scene/component.h"

namespace Korvane::Utility {
/// Follows another object's place and turn, for as long as it exists.
class CopyTransform : public Component {
public:
    Ref<SceneObject> Target;

private:
    void OnFrame() override;
};
}
