#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// A switch that slides between off and on.
class Toggle : public Component, public PointerTarget, public ControlVisual {
public:
    bool IsOn() const { return m_IsOn; }
    /// Raises `OnChanged` if the value changes.
    void Set(bool on);
    void SetSilently(bool on) { m_IsOn = on; }
    Event<bool>& OnChanged() { return m_OnChanged; }

    Color m_OffTint, m_OnTint, m_KnobTint;

private:
    void OnPointerUp(const Pointer& pointer) override;
    void Refresh() override;
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    Event<bool> m_OnChanged;
    bool m_IsOn = false;
    float m_KnobPosition = 0;    // 0 is off, 1 is on; the knob slides from one to the other
    double m_RefreshedAt = 0;
};
