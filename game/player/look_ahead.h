#pragma once

#include "engine/scene/component.h"

namespace Korvane {
class PlayerController;

/// What the camera follows: it glides before the player to the side that he faces, so that he sees whom he fights.
class LookAhead : public Component {
    void OnCreate() override;
    void OnFrame() override;

    Ref<PlayerController> m_Player;
};
}
