#pragma once

#include "engine/interface/pointer.h"

namespace Korvane {
/// Unlocks the debug mode when the player holds this control, the game's logo, for ten seconds.
class DebugUnlock : public Component, public PointerTarget {
    bool IsKeySelectable() const override { return false; }
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;

    double m_LogoPressedTime = 0;    // real seconds
};
}
