#pragma once

#include "engine/drawing/drawing.h"
#include "engine/interface/visual.h"
#include "engine/scene/component.h"

/// Shows a box with round corners, or a drawing that is scaled to fit into the area.
class Image : public Component, public ControlVisual {
public:
    explicit Image(Color tint = {}, float cornerRadius = 0) : m_CornerRadius(cornerRadius), m_Tint(tint) {}
    explicit Image(Drawing picture, Color tint = {}) : m_Picture(picture), m_Tint(tint), m_IsBox(false) {}

    Color Tint() const { return m_Tint; }
    void SetTint(Color tint) { m_Tint = tint; }
    const Drawing& Picture() const { return m_Picture; }
    bool IsBox() const { return m_IsBox; }
    /// Shows this drawing instead of a box. With an empty drawing, the image is invisible.
    void SetPicture(Drawing picture);
    /// Makes the image brighter or darker: 0 changes nothing, 1 makes it white, -1 black.
    void SetBrightness(float brightness) { m_Brightness = brightness; }

    Color m_BorderTint{0, 0, 0, 0};
    float m_BorderWidth = 0;
    float m_CornerRadius = 0;
    bool m_StopsTouches = true;
    bool m_IgnoresDrawingFrame = false;    // scales the drawing by the size of what it shows, not by its frame, which may be much larger

private:
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
    bool StopsTouches() const override { return m_StopsTouches; }

    Drawing m_Picture;
    Color m_Tint;
    float m_Brightness = 0;
    bool m_IsBox = true;    // whether a box is shown instead of `m_Picture`; false as soon as a drawing was set, even an empty one
};
