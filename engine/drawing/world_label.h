#pragma once

#include "engine/drawing/drawing.h"
#include "engine/drawing/visible.h"
#include "engine/text/text_block.h"

#include <string>

/// A text in the world, centred on its object. It stands upright and is never mirrored. Sizes are units of the world.
class WorldLabel : public TintedVisible {
public:
    explicit WorldLabel(std::string text = {}, float size = 0.22f);

    const std::string& Text() const { return m_Text; }
    void SetText(std::string text);
    Vec2 Size() const { return m_Block.Size(); }
    /// Changing the style takes effect with the next text.
    TextStyle m_Style;
    Color m_Plate = Color{}.WithAlpha(0);    // behind it
    Drawing m_Sign;                          // before it: what its number counts

private:
    void Draw(Canvas& canvas) const override;

    std::string m_Text;
    TextBlock m_Block;
};

/// Lifts the label on its object above older ones that it would cover.
class KeptClear : public Component {
public:
    /// How far something of that size must go up from there to cover none of these labels, or none older than one of them.
    static float FindLift(Vec2 place, Vec2 size, const KeptClear* newest = nullptr);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

    Ref<WorldLabel> m_Label;
    float m_Lift = 0;
};

/// A small bar in the world, filled from the left whichever way its owner looks.
class WorldBar : public Visible {
public:
    WorldBar(Vec2 size, Color tint) : Visible(DrawOrder::Labels), m_Size(size), m_Tint(tint) {}

    Vec2 m_Size;
    Color m_Tint;
    float m_Fill = 1;    // 0 to 1
    float m_Well = 1;    // from this fill on it is drawn with `m_WellAlpha`, so that in a crowd only the wounded stand out
    float m_WellAlpha = 1;

private:
    void Draw(Canvas& canvas) const override;
};
