#pragma once

#include "engine/core/event.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

/// A bar between 0 and a greatest value. The player drags its knob; one without a knob only shows: health, progress.
class Slider : public Component, public PointerTarget, public Visual {
public:
    float Value() const { return m_Value; }
    /// Raises `OnChanged` if the value is another.
    void SetValue(float value);
    void SetSilently(float value);
    float Max() const { return m_Max; }
    void SetMax(float max);
    Event<float>& OnChanged() { return m_OnChanged; }

    Color m_TrackTint, m_FillTint, m_KnobTint;
    float m_Thickness = 8;
    float m_KnobSize = 0;    // 0: only shows

private:
    bool CanDrag() const { return m_KnobSize > 0; }
    void Follow(Vec2 point);
    void OnPointerDown(const Pointer& pointer) override { Follow(pointer.Position); }
    void OnPointerMove(const Pointer& pointer) override { Follow(pointer.Position); }
    bool KeepsDrags() const override { return CanDrag(); }
    bool TakesKeys() const override { return CanDrag(); }
    bool UseArrow(Vec2 direction) override;
    void Draw(Canvas& canvas, Rect area, Color tint) const override;

    float m_Value = 0;
    float m_Max = 1;
    Event<float> m_OnChanged;
};
