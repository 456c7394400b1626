#pragma once

#include "engine/drawing/visible.h"

/// A line between two points of the world that fades by itself: the trace of a shot.
class Streak : public Visible {
public:
    Streak() : Visible(DrawOrder::Effects) {}

    /// Shows it from now on for this many seconds.
    void Show(Vec2 from, Vec2 to, float seconds);

    float m_Width = 0.035f;
    Color m_Tint = Color::Hex(0xfff0b8);

private:
    void Draw(Canvas& canvas) const override;

    Vec2 m_From, m_To;
    double m_End = 0;
    float m_Seconds = 1;
};
