#pragma once

#include "engine/scene/component.h"

/// Knows when every control of the battle lies where the player has put it.
class InGameLayoutManager : public Component {
    StartOrder WhenToStart() const override { return StartOrder::Manager; }
    void OnStart() override;
};
