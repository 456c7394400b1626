#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;

/// Moves the point that the camera follows ahead of the player, to the side that the character faces, so that more of it is visible.
class LookAhead : public Component {
    void OnCreate() override;
    void OnFrame() override;

    Ref<PlayerController> m_Player;
};
}
