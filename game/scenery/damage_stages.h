#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/component.h"

class Sprite;

namespace Korvane {
class Health;

/// Changes the picture of an object with its health: the first picture at full health, the last one shortly before it is destroyed.
class DamageStages : public Component {
public:
    std::vector<Drawing> m_Stages;    // set in `content/templates`, from intact to almost destroyed

private:
    void OnCreate() override;
    void OnFrame() override;

    Ref<Health> m_Health;
    Ref<Sprite> m_Sprite;
    size_t m_ShownStage = 0;
};
}
