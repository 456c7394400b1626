#pragma once

#include "engine/drawing/visible.h"

/// A line in the world that fades out by itself, such as the trace of a shot.
class Streak : public Visible {
public:
    Streak() : Visible(DrawOrder::Effects) {}

    /// Shows the line, which has faded away after this many seconds.
    void Show(Vec2 from, Vec2 to, float seconds);

    float m_Width = 0.035f;
    Color m_Tint = Color::Hex(0xfff0b8);

private:
    void Draw(Canvas& canvas) const override;

    Vec2 m_From, m_To;
    double m_EndsAt = 0;    // game time
    float m_Duration = 1;
};
