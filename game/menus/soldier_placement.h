#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// Moves the player's soldier to the middle of the space between the controls of a screen, while the screen is shown. The component is on
/// an object of the screen, not on the soldier.
class SoldierPlacement : public Component {
public:
    Vec2 m_CoveredWidths;    // widths that the controls cover at the left (x) and at the right (y), in units of the interface

private:
    void OnFrame() override;
    void MoveSoldierTo(float x) const;

    Ref<SceneObject> m_Soldier;
};
}
