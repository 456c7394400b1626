#pragma once

#include "engine/drawing/drawing.h"
#include "engine/scene/component.h"

namespace Korvane {
class Health;
}
class Sprite;

namespace Korvane {
/// Shows how much of something still stands: the less health it has, the later its picture.
class DamageStages : public Component {
public:
    std::vector<Drawing> m_Stages;    // set by the template, from whole to nearly gone

private:
    void OnCreate() override;
    void OnFrame() override;

    Ref<Health> m_Health;
    Ref<Sprite> m_Sprite;
    size_t m_Shown = 0;
};
}
