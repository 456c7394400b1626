#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// While its screen is shown, the player's soldier stands in the middle of what the screen leaves free.
class SoldierPlace : public Component {
public:
    Vec2 m_Taken;    // at the left and at the right, in units of the interface

private:
    void OnFrame() override;
    void RunTo(float x) const;

    Ref<SceneObject> m_Soldier;
};
}
