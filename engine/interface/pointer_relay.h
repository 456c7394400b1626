#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"

/// Raises `OnDown` and `OnUp` for touches on its object, for example on an image.
class PointerRelay : public Component, public PointerTarget {
public:
    Event<const Pointer&>& OnDown() { return m_OnDown; }
    Event<const Pointer&>& OnUp() { return m_OnUp; }

private:
    bool IsKeySelectable() const override { return false; }
    void OnPointerDown(const Pointer& pointer) override { m_OnDown.Raise(pointer); }
    void OnPointerUp(const Pointer& pointer) override { m_OnUp.Raise(pointer); }

    Event<const Pointer&> m_OnDown;
    Event<const Pointer&> m_OnUp;
};
