#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// A round joystick on the screen. It springs back to the middle when it is released.
class Joystick : public Component, public PointerTarget, public ControlVisual {
public:
    /// How far the stick is pushed from the middle, and where to. Its length is at most 1; y points up.
    Vec2 Deflection() const { return m_Deflection; }
    float Horizontal() const { return m_Deflection.x; }
    float Vertical() const { return m_Deflection.y; }
    /// Raised when the stick is released, with its last deflection.
    Event<Vec2>& OnRelease() { return m_OnRelease; }
    // Called for touches and for keys.
    void Deflect(Vec2 deflection);
    void LetGo();

    Color m_RingTint, m_FillTint, m_KnobTint;
    float m_KnobShare = 0.42f;    // share of the joystick's size

private:
    void OnDisable() override { m_Deflection = {}; }
    void DeflectTo(Vec2 screenPoint);
    void OnPointerDown(const Pointer& pointer) override { DeflectTo(pointer.Position); }
    void OnPointerMove(const Pointer& pointer) override { DeflectTo(pointer.Position); }
    void OnPointerUp(const Pointer& pointer) override { LetGo(); }
    bool UsesDrags() const override { return true; }
    bool IsKeySelectable() const override { return false; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    Vec2 m_Deflection;
    Event<Vec2> m_OnRelease;
};
