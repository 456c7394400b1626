#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// A round stick under a thumb. It springs back to the middle when it is let go.
class Joystick : public Component, public PointerTarget, public Visual {
public:
    /// At most 1 to each side; y is up.
    Vec2 Deflection() const { return m_Deflection; }
    float Horizontal() const { return m_Deflection.x; }
    float Vertical() const { return m_Deflection.y; }
    /// Raised with the last deflection, before it springs back.
    Event<Vec2>& OnRelease() { return m_OnRelease; }
    // For the thumb, and for keys.
    void Deflect(Vec2 deflection);
    void LetGo();

    Color m_RingTint, m_FillTint, m_KnobTint;
    float m_KnobSize = 0.42f;    // part of the whole

private:
    void OnDisable() override { m_Deflection = {}; }
    void Follow(Vec2 point);
    void OnPointerDown(const Pointer& pointer) override { Follow(pointer.Position); }
    void OnPointerMove(const Pointer& pointer) override { Follow(pointer.Position); }
    void OnPointerUp(const Pointer& pointer) override { LetGo(); }
    bool KeepsDrags() const override { return true; }
    bool TakesKeys() const override { return false; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    Vec2 m_Deflection;
    Event<Vec2> m_OnRelease;
};
