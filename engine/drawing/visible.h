#pragma once

#include "engine/scene/clip_targets.h"
#include "engine/scene/component.h"

#include <cstdint>

class Canvas;

/// The layers of the world, from back to front: later ones are drawn over earlier ones.
enum class DrawOrder : uint8_t { Sky, FarScenery, Scenery, Decals, Bodies, Weapons, Props, Effects, Labels };

/// Draws everything in its object and its children together, so that no part of another figure comes between them.
class SortingGroup : public Component {
public:
    explicit SortingGroup(DrawOrder order = DrawOrder::Bodies) : m_Order(order) {}
    DrawOrder m_Order;
    /// Among groups of the same `DrawOrder`, those with a higher level are drawn over the others.
    int m_Level = 0;
    /// Share of `PlaceLight::HazeColor` in the group's colors, 0 to 1. It makes figures that stand farther back paler.
    float m_HazeAmount = 0;

private:
    friend class Visible;
    static constexpr uint32_t NoNumber = 0;
    uint32_t m_DrawNumber = NoNumber;    // set when the group gets its first visible component; higher for later groups
};

/// A component that is drawn in the world while its object is active. What is in front depends on the `DrawOrder`, then on
/// `m_Level`, then on the time of activation: the newest is in front. Inside a `SortingGroup`, the component's own `DrawOrder` is ignored.
class Visible : public Component {
public:
    /// Whether the component isn't hidden by `SetVisible`. Its object may still be inactive or outside the view.
    bool IsVisible() const { return m_IsVisible; }
    void SetVisible(bool visible);
    DrawOrder Order() const { return m_Order; }
    int Level() const { return m_Level; }
    void SetOrder(DrawOrder order, int level = 0);

    /// Draws all visible components as the main camera shows them.
    static void DrawAll(Canvas& canvas);

protected:
    explicit Visible(DrawOrder order, int level = 0) : m_Order(order), m_Level(level) {}
    void OnEnable() override;
    void OnDisable() override;

private:
    virtual void Draw(Canvas& canvas) const = 0;
    void OnParentChanged() override;

    static constexpr uint32_t NotListed = 0;
    bool IsListed() const { return m_DrawNumber != NotListed; }
    void UpdateEntry() const;
    static void SortEntries();
    uint64_t SortKeyIn(const SortingGroup* group) const;

    DrawOrder m_Order;
    int m_Level;
    bool m_IsVisible = true;
    uint32_t m_DrawNumber = NotListed;    // higher for components that were enabled later; `NotListed` while the component is disabled
    size_t m_EntryIndex = 0;              // in the list of visible components
};

/// A visible component whose colors are multiplied by a tint.
class TintedVisible : public Visible, public Tintable {
public:
    Color Tint() const { return m_Tint; }
    void SetTint(Color tint) { m_Tint = tint; }
    void SetMotionTint(Color tint) override { m_MotionTint = tint; }

protected:
    using Visible::Visible;
    Color MotionTint() const { return m_MotionTint; }
    Color FullTint() const { return m_Tint * m_MotionTint; }

private:
    Color m_Tint, m_MotionTint;
};
