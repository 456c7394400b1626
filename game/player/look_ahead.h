#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;

/// Keeps the camera's target a little in front of the player, so that more is visible on the side that the character faces.
class LookAhead : public Component {
    void OnCreate() override;
    void OnFrame() override;

    Ref<PlayerController> m_Player;
};
}
