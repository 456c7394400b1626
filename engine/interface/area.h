#pragma once

#include "engine/scene/clip_targets.h"
#include "engine/scene/component.h"

/// How a control hangs on the one above it: on a point of it, or stretched between two. In parts of its width and
/// height, from the lower left corner.
struct Hang {
    Vec2 Low, High;

    static const Hang TopLeft, Top, TopRight, Left, Middle, Right, BottomLeft, Bottom, BottomRight;
    /// Along one side, or over the whole.
    static const Hang AlongTop, AlongBottom, AlongLeft, AlongRight, Fill;
};
inline constexpr Hang Hang::TopLeft{{0, 1}, {0, 1}}, Hang::Top{{0.5f, 1}, {0.5f, 1}}, Hang::TopRight{{1, 1}, {1, 1}},
    Hang::Left{{0, 0.5f}, {0, 0.5f}}, Hang::Middle{{0.5f, 0.5f}, {0.5f, 0.5f}}, Hang::Right{{1, 0.5f}, {1, 0.5f}},
    Hang::BottomLeft{{0, 0}, {0, 0}}, Hang::Bottom{{0.5f, 0}, {0.5f, 0}}, Hang::BottomRight{{1, 0}, {1, 0}}, Hang::AlongTop{{0, 1}, {1, 1}},
    Hang::AlongBottom{{0, 0}, {1, 0}}, Hang::AlongLeft{{0, 0}, {0, 1}}, Hang::AlongRight{{1, 0}, {1, 1}}, Hang::Fill{{0, 0}, {1, 1}};

/// Room left free at the four sides.
struct Margins {
    float Left = 0, Top = 0, Right = 0, Bottom = 0;

    constexpr Margins() = default;
    constexpr explicit Margins(float all) : Left(all), Top(all), Right(all), Bottom(all) {}
    constexpr Margins(float sides, float ends) : Left(sides), Top(ends), Right(sides), Bottom(ends) {}
    constexpr Margins(float left, float top, float right, float bottom) : Left(left), Top(top), Right(right), Bottom(bottom) {}
    constexpr Vec2 Sum() const { return {Left + Right, Top + Bottom}; }
};

/// Where an area lies on the one above it.
struct Spot {
    Hang On;
    Vec2 Low, High;    // from the two hanging points to the lower left and the upper right corner

    /// The whole, less these margins.
    Spot(Margins margins = Margins()) : On(Hang::Fill), Low{margins.Left, margins.Bottom}, High{-margins.Right, -margins.Top} {}
    /// Of this size, in a list or in the middle.
    Spot(Vec2 size) : Spot(Hang::Middle, {}, size) {}
    /// `inwards` counts from the side that it hangs on, and from a middle to the right and up. Where it stretches, it
    /// stays as far from both sides, and `size` says nothing.
    Spot(Hang on, Vec2 inwards, Vec2 size);
};

/// The sizes that an area takes from its content. One that stretches upwards hangs from its top then, and ends where it would
/// without.
enum class Fit : uint8_t { None, Width, Height, Both };

/// The rectangle that a control takes on the screen. Every control has one; the others on its object draw in it and
/// answer touches in it. The object's position is the middle of the area, so a control can be moved like any object,
/// and stays there until the shape of the window changes.
///
/// In a list, an area that stretches takes its share of what the others leave.
class Area : public Component, public Tintable, public Movable {
public:
    explicit Area(Spot spot = {}) : m_Spot(spot) {}
    Area(Hang on, Vec2 inwards, Vec2 size) : Area(Spot(on, inwards, size)) {}

    /// As laid out last.
    Vec2 Size() const { return m_Size; }
    Rect Bounds() const { return {m_Size * -0.5f, m_Size * 0.5f}; }
    /// Grows away from the side that it hangs on.
    void SetSize(Vec2 size);
    void SetSpot(Spot spot) { m_Spot = spot; }
    void SetFit(Fit fit) { m_Fit = fit; }
    /// Lays out everything below at once, not only when it is next seen.
    void LayOutNow();

    // These count for all controls below too.
    float Alpha() const { return m_Alpha; }
    void SetAlpha(float alpha) { m_Alpha = alpha; }
    bool IsInteractable() const { return m_IsInteractable; }
    /// Off: dim, and still there for touches and keys, but nothing answers them.
    void SetInteractable(bool interactable) { m_IsInteractable = interactable; }
    bool BlocksTouches() const { return m_BlocksTouches; }
    /// Off: touches go through to what lies behind.
    void SetBlocksTouches(bool blocks) { m_BlocksTouches = blocks; }
    /// Over everything else of its layer, past all edges, as an opened list must be.
    bool IsOnTop() const { return m_IsOnTop; }
    void SetOnTop(bool onTop) { m_IsOnTop = onTop; }
    Color MotionTint() const { return m_MotionTint; }
    void SetMotionTint(Color tint) override { m_MotionTint = tint; }
    void SetMotionMove(Vec2 move) override;

    // For layouts.
    /// Whether it takes what room there is, to the side and upwards.
    bool StretchesAcross() const { return m_Spot.On.Low.x != m_Spot.On.High.x; }
    bool StretchesUp() const { return m_Spot.On.Low.y != m_Spot.On.High.y; }
    /// What it would take if it may be this wide; 0 is as wide as it likes.
    Vec2 WantedSize(float width) const;
    /// Puts it there, in the space of the area above.
    void Put(Vec2 middle, Vec2 size);
    void LayOutChildren();

private:
    void OnEnable() override;
    void HangIn(Vec2 room);
    static void HangChildren(const SceneObject& object, Vec2 room);

    Spot m_Spot;
    Vec2 m_Size;
    Vec2 m_Middle;    // where it was put last
    Color m_MotionTint;
    Vec2 m_MotionMove;
    float m_Alpha = 1;
    Fit m_Fit = Fit::None;
    bool m_IsInteractable = true;
    bool m_BlocksTouches = true;
    bool m_IsOnTop = false;
};
