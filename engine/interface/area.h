#pragma once

#include "engine/scene/clip_targets.h"
#include "engine/scene/component.h"

/// How an area is anchored to its parent area. In the parent, {0, 0} is the lower left corner and {1, 1} the upper right one. If `Low` and
/// `High` are the same point, the area keeps its size. Otherwise it stretches with the parent.
struct Anchor {
    Vec2 Low;     // the point to which the area's lower left corner is anchored
    Vec2 High;    // the point to which the area's upper right corner is anchored

    static const Anchor TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom, BottomRight;
    // These stretch the area along one side of the parent, or over the whole parent.
    static const Anchor AlongTop, AlongBottom, AlongLeft, AlongRight, Fill;
};
inline constexpr Anchor Anchor::TopLeft{{0, 1}, {0, 1}}, Anchor::Top{{0.5f, 1}, {0.5f, 1}}, Anchor::TopRight{{1, 1}, {1, 1}},
    Anchor::Left{{0, 0.5f}, {0, 0.5f}}, Anchor::Middle{{0.5f, 0.5f}, {0.5f, 0.5f}}, Anchor::Right{{1, 0.5f}, {1, 0.5f}},
    Anchor::BottomLeft{{0, 0}, {0, 0}}, Anchor::Bottom{{0.5f, 0}, {0.5f, 0}}, Anchor::BottomRight{{1, 0}, {1, 0}},
    Anchor::AlongTop{{0, 1}, {1, 1}}, Anchor::AlongBottom{{0, 0}, {1, 0}}, Anchor::AlongLeft{{0, 0}, {0, 1}},
    Anchor::AlongRight{{1, 0}, {1, 1}}, Anchor::Fill{{0, 0}, {1, 1}};

/// Free space at the four sides, in units.
struct Margins {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;

    constexpr Margins() = default;
    constexpr explicit Margins(float all) : Left(all), Top(all), Right(all), Bottom(all) {}
    constexpr Margins(float leftAndRight, float topAndBottom)
        : Left(leftAndRight), Top(topAndBottom), Right(leftAndRight), Bottom(topAndBottom)
    {
    }
    constexpr Margins(float left, float top, float right, float bottom) : Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr Vec2 Sum() const { return {Left + Right, Top + Bottom}; }
};

/// The position and size of an area, relative to its parent area.
struct AreaPlacement {
    Anchor AnchorPoints;
    Vec2 LowOffset;     // from the point `AnchorPoints.Low` to the area's lower left corner
    Vec2 HighOffset;    // from the point `AnchorPoints.High` to the area's upper right corner

    /// Fills the parent, except for the margins.
    AreaPlacement(Margins margins = Margins())
        : AnchorPoints(Anchor::Fill), LowOffset{margins.Left, margins.Bottom}, HighOffset{-margins.Right, -margins.Top}
    {
    }
    /// Lies in the middle of the parent, or where a layout places it.
    AreaPlacement(Vec2 size) : AreaPlacement(Anchor::Middle, {}, size) {}
    /// `offset` points inwards from the side or corner to which the area is anchored. If the anchor is in the middle of an axis, it points
    /// to the right or up. In a direction in which the area stretches, `offset` is the distance from both sides, and `size` is ignored.
    AreaPlacement(Anchor on, Vec2 offset, Vec2 size);
};

/// Which dimensions an area takes from its content, for example from its text. If the area stretches vertically, its content can only
/// reduce its height; the upper edge stays in place.
enum class Fit : uint8_t { None, Width, Height, Both };

/// The rectangle of a control on the screen. Every control has one. The other components of its object are drawn into this rectangle,
/// and react only to touches inside it.
///
/// The object's position is the middle of the area. If code moves the object away from where the layout has placed it, later layouts keep
/// that distance.
///
/// In a `ListLayout`, areas that stretch along the list share the length that the others leave.
class Area : public Component, public Tintable, public Movable {
public:
    explicit Area(AreaPlacement placement = {}) : m_Placement(placement) {}
    Area(Anchor on, Vec2 offset, Vec2 size) : Area(AreaPlacement(on, offset, size)) {}

    /// The size at the last layout, in units.
    Vec2 Size() const { return m_Size; }
    /// The rectangle at the last layout, relative to the object's position.
    Rect Bounds() const { return {m_Size * -0.5f, m_Size * 0.5f}; }
    /// Sets the size for the next layout. The side or corner to which the area is anchored stays in place.
    void SetSize(Vec2 size);
    void SetPlacement(AreaPlacement placement) { m_Placement = placement; }
    void SetFit(Fit fit) { m_Fit = fit; }
    /// Lays out all controls inside this one immediately, instead of in the next frame.
    void LayOutNow();

    // These settings also apply to the child controls.
    float Alpha() const { return m_Alpha; }
    void SetAlpha(float alpha) { m_Alpha = alpha; }
    bool IsInteractable() const { return m_IsInteractable; }
    /// A control that isn't interactable is dimmed and ignores touches and keys. Touches don't reach the controls behind it, either.
    void SetInteractable(bool interactable) { m_IsInteractable = interactable; }
    bool BlocksTouches() const { return m_BlocksTouches; }
    /// If this is off, touches go through the control to those behind it.
    void SetBlocksTouches(bool blocks) { m_BlocksTouches = blocks; }
    /// Whether the control is drawn above all others of its screen layer and isn't clipped by scrolled lists. Used for drop-down lists.
    bool IsOnTop() const { return m_IsOnTop; }
    void SetOnTop(bool onTop) { m_IsOnTop = onTop; }
    Color MotionTint() const { return m_MotionTint; }
    void SetMotionTint(Color tint) override { m_MotionTint = tint; }
    void SetMotionOffset(Vec2 offset) override;

    // The following functions are for layouts.

    /// Whether the width depends on the parent's.
    bool StretchesHorizontally() const { return m_Placement.AnchorPoints.Low.x != m_Placement.AnchorPoints.High.x; }
    /// Whether the height depends on the parent's.
    bool StretchesVertically() const { return m_Placement.AnchorPoints.Low.y != m_Placement.AnchorPoints.High.y; }
    /// The size that the area needs if it may be at most `width` wide. 0 means any width.
    Vec2 WantedSize(float width) const;
    /// Sets the size, and the middle relative to the middle of the parent area.
    void PlaceAt(Vec2 middle, Vec2 size);
    void LayOutChildren();

private:
    void OnEnable() override;
    void PlaceInParent(Vec2 parentSize);
    void FitToContent(Vec2& low, Vec2& high) const;
    static void PlaceChildren(const SceneObject& object, Vec2 parentSize);

    AreaPlacement m_Placement;
    Vec2 m_Size;
    Vec2 m_LastMiddle;    // the `middle` of the last `PlaceAt`
    Color m_MotionTint;
    Vec2 m_MotionOffset;
    float m_Alpha = 1;
    Fit m_Fit = Fit::None;
    bool m_IsInteractable = true;
    bool m_BlocksTouches = true;
    bool m_IsOnTop = false;
};
