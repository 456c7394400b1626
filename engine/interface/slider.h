#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// A bar that shows a value between 0 and a maximum, for example a character's health. The player can drag its knob, if it has one.
class Slider : public Component, public PointerTarget, public ControlVisual {
public:
    float Value() const { return m_Value; }
    /// Raises `OnChanged` if the value changes.
    void SetValue(float value);
    /// Sets the value without raising `OnChanged`.
    void SetSilently(float value);
    float Max() const { return m_Max; }
    void SetMax(float max);
    Event<float>& OnChanged() { return m_OnChanged; }

    Color m_TrackTint, m_FillTint, m_KnobTint;
    float m_Thickness = 8;
    float m_KnobSize = 0;    // 0: there is no knob

private:
    bool CanDrag() const { return m_KnobSize > 0; }
    void MoveKnobTo(Vec2 screenPoint);
    void OnPointerDown(const Pointer& pointer) override { MoveKnobTo(pointer.Position); }
    void OnPointerMove(const Pointer& pointer) override { MoveKnobTo(pointer.Position); }
    bool UsesDrags() const override { return CanDrag(); }
    bool IsKeySelectable() const override { return CanDrag(); }
    bool TryUseArrow(Vec2 direction) override;
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    float m_Value = 0;
    float m_Max = 1;
    Event<float> m_OnChanged;
};
