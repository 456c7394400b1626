#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"
#include "engine/text/text_block.h"

#include <string>

/// A text in the world with its middle at the object. It is upright and readable even if the object is rotated or mirrored.
/// Sizes are in units of the world.
class WorldLabel : public TintedVisible {
public:
    explicit WorldLabel(std::string text = {}, float size = 0.22f);

    const std::string& Text() const { return m_Text; }
    void SetText(std::string text);
    Vec2 Size() const { return m_Block.Size(); }
    /// Whether this text would overlap that of `other`, so that neither could be read. False if `other` isn't shown at the moment.
    bool Covers(const WorldLabel& other) const;

    /// Changes of the style have no effect before the next `SetText`.
    TextStyle m_Style;
    Color m_BackgroundColor = Color{}.WithAlpha(0);    // color of a box behind the text; transparent: no box
    Drawing m_Icon;                                    // to the left of the text; only for labels without a background

private:
    void Draw(Canvas& canvas) const override;
    void DrawBackground(Canvas& canvas) const;

    std::string m_Text;
    TextBlock m_Block;
};

/// Moves the `WorldLabel` of its object up, above the labels of older `StackedLabel` components that it would overlap.
class StackedLabel : public Component {
public:
    /// Returns how far something of this size must move up from a position, so that it overlaps no label of a `StackedLabel`. If
    /// `self` is given, that label and all newer ones are ignored.
    static float FindLift(Vec2 position, Vec2 size, const StackedLabel* self = nullptr);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    Ref<WorldLabel> m_Label;
    float m_Lift = 0;    // units by which the label has been moved up
};

/// A small bar in the world, such as a health bar. It is filled from the left even if its object is mirrored.
class WorldBar : public Visible {
public:
    WorldBar(Vec2 size, Color tint) : Visible(DrawOrder::Labels), m_Size(size), m_Tint(tint) {}

    Vec2 m_Size;
    Color m_Tint;
    float m_Fill = 1;    // 0 to 1
    /// With this fill or more, the alpha of the bar is `m_HealthyAlpha`, so that only wounded figures stand out in a crowd.
    float m_HealthyFill = 1;
    float m_HealthyAlpha = 1;

private:
    void Draw(Canvas& canvas) const override;
};
