#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

#include <optional>

/// Shows a part of a child that is larger than itself. The child is the first area below it; the fingers, the wheel and
/// `SetPosition` move it, and the bar beside it. Rows out of sight cost nothing.
class ScrollView : public Component, public Layout, public PointerTarget, public Visual {
public:
    /// Which part is seen: x 0 is the left end, 1 the right; y 1 is the top, 0 the bottom. What fits whole is at the top.
    Vec2 Position() const;
    void SetPosition(Vec2 position) { m_Wanted = position; }
    /// Moves up or down until this row is seen whole.
    void Reveal(const Area& row);

    Color m_BarTint;
    float m_BarWidth = 0;    // taken from the right edge; 0 is no bar

    // For the pointers.
    void Drag(Vec2 by);
    /// Steps of the mouse wheel, away from the player.
    void Turn(float steps);
    /// Stops it under a finger, and lets it glide on.
    void Catch();
    void LetGo();

    /// While nothing in sight does: the arrow keys read its texts, and find what lies further down.
    bool TakesKeys() const override;
    /// False at its end.
    bool UseArrow(Vec2 direction) override;

    Vec2 WantedSize(float width) const override;
    void Arrange(Vec2 size) override;

private:
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override { m_DragsBar = false; }
    bool KeepsDrags() const override { return m_DragsBar; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
    Rect Bar(Rect area) const;

    Ref<Area> Content() const;
    Vec2 Excess() const;    // by how much the content is larger, as laid out last
    void Glide();

    Vec2 m_Offset;                   // by how much the content was pushed to the left and up
    Vec2 m_Speed;                    // units a second, real time
    std::optional<Vec2> m_Wanted;    // asked for; holds from the next layout, which knows new rows
    double m_MovedAt = 0;
    bool m_IsHeld = false;
    bool m_DragsBar = false;
};
