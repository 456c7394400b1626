#pragma once

#include "engine/scene/component.h"

namespace Korvane::Utility {
/// Lets an effect out of its object: it goes on beside it, and follows it.
class CopyTransformVFX : public Component {
public:
    Ref<SceneObject> m_TargetVFX;

private:
    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
};
}
