#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"
#include "engine/interface/pointer.h"
#include "engine/interface/visual.h"

#include <optional>

/// Shows a part of its content, which may be larger than the view. The content is the first child control. The player scrolls it with a
/// finger, the mouse wheel, the arrow keys or the scroll bar.
class ScrollView : public Component, public Layout, public PointerTarget, public ControlVisual {
public:
    /// The part of the content that is in view. x is 0 at the left end and 1 at the right one; y is 0 at the lower end and 1 at the upper
    /// one. Content that isn't larger than the view is at {0, 1}.
    Vec2 Position() const;
    /// Scrolls at the next layout, when the size of new rows is known.
    void SetPosition(Vec2 position) { m_RequestedPosition = position; }
    /// Scrolls up or down until the whole row is in view.
    void ScrollTo(const Area& row);

    Color m_BarTint;
    float m_BarWidth = 0;    // units at the right edge; 0: there is no scroll bar

    // These functions are called for touches and the mouse.

    /// Moves the content with a finger. `movement` is in screen units.
    void Drag(Vec2 movement);
    /// Scrolls up for positive steps, down for negative ones.
    void TurnWheel(float steps);
    /// Stops the content when a finger touches it.
    void HoldStill();
    /// Lets the content glide on when the finger is lifted.
    void LetGo();

    /// Whether the arrow keys can select the view itself, to scroll it. They only can if no control in view can be selected.
    bool IsKeySelectable() const override;
    /// Scrolls up or down. Returns false at the end of the content.
    bool TryUseArrow(Vec2 direction) override;

    Vec2 WantedSize(float width) const override;
    void Arrange(Vec2 size) override;

private:
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerMove(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override { m_IsDraggingBar = false; }
    bool UsesDrags() const override { return m_IsDraggingBar; }
    void Draw(Canvas& canvas, Rect area, Color tint) const override;
    Rect BarHandle(Rect area) const;

    Ref<Area> Content() const;
    /// By how much the content is larger than the view, as of the last layout.
    Vec2 Excess() const;
    void GlideAfterDrag();

    Vec2 m_ScrolledDistance;                    // how far the view is scrolled to the right and down
    Vec2 m_Velocity;                            // units per second of real time
    std::optional<Vec2> m_RequestedPosition;    // by `SetPosition`, until the next layout
    double m_MovedAt = 0;                       // real time
    bool m_IsHeld = false;                      // by a finger, so the content doesn't glide
    bool m_IsDraggingBar = false;
};
