#pragma once

#include "engine/scene/clip_targets.h"
#include "engine/scene/component.h"

#include <cstdint>

class Canvas;

/// What covers what, from behind to the front.
enum class DrawOrder : uint8_t { Sky, FarScenery, Scenery, Decals, Bodies, Weapons, Props, Effects, Labels };

/// Keeps the drawings of its object and of those below it together: no other body's arm comes between its own.
class SortingGroup : public Component {
public:
    explicit SortingGroup(DrawOrder order = DrawOrder::Bodies) : m_Order(order) {}
    DrawOrder m_Order;
    /// Among groups of the same order; a higher one covers.
    int m_Level = 0;
    /// How much of the place's air lies before it, 0 to 1: a crowd has depth.
    float m_Air = 0;

private:
    friend class Visible;
    uint32_t m_Number = 0;    // in the order of first use
};

/// Something that is drawn in the world while its object is active. Shown in its order; inside a sorting group by its
/// level alone; equals in the order of their activation.
class Visible : public Component {
public:
    bool IsVisible() const { return m_IsVisible; }
    void SetVisible(bool visible);
    DrawOrder Order() const { return m_Order; }
    int Level() const { return m_Level; }
    void SetOrder(DrawOrder order, int level = 0);

    /// Draws all that is visible, seen through the main camera.
    static void DrawAll(Canvas& canvas);

protected:
    explicit Visible(DrawOrder order, int level = 0) : m_Order(order), m_Level(level) {}
    void OnEnable() override;
    void OnDisable() override;

private:
    virtual void Draw(Canvas& canvas) const = 0;
    void OnParentChanged() override { SetOrder(m_Order, m_Level); }    // it may be part of another body now

    void FindPlace() const;
    uint64_t SortKey(const Ref<SortingGroup>& group) const;

    DrawOrder m_Order;
    int m_Level;
    bool m_IsVisible = true;
    uint32_t m_Sequence = 0;
    size_t m_Place = 0;    // in the list of all that is visible
};

/// One with a colour that multiplies those of its drawing.
class TintedVisible : public Visible, public Tintable {
public:
    Color Tint() const { return m_Tint; }
    void SetTint(Color tint) { m_Tint = tint; }
    void SetMotionTint(Color tint) override { m_MotionTint = tint; }

protected:
    using Visible::Visible;
    Color MotionTint() const { return m_MotionTint; }
    Color SeenTint() const { return m_Tint * m_MotionTint; }

private:
    Color m_Tint, m_MotionTint;
};
