#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"

/// Places the child controls one after the other: in a column from the top, or in a row from the left.
///
/// The length of a list is its height if it is a column, and its width if it is a row. The other dimension is its breadth. Controls that
/// stretch in breadth get the whole breadth; `Align` places the others. Controls that stretch in length share the length that is left. If
/// the list is too short for its controls, the first `ScrollView` in it gets shorter. Controls without length get no gap.
class ListLayout : public Component, public Layout {
public:
    enum class Direction : uint8_t { Down, Across };    // a column, or a row
    enum class Align : uint8_t { Start, Middle, End };

    explicit ListLayout(Direction direction, float gap = 0, Margins margins = Margins(), Align align = Align::Middle)
        : m_Margins(margins), m_Gap(gap), m_Direction(direction), m_Align(align)
    {
    }

    Vec2 WantedSize(float width) const override;
    void Arrange(Vec2 size) override;

    Margins m_Margins;
    float m_Gap;    // units between two controls
    Direction m_Direction;
    Align m_Align;

private:
    struct Entry {
        Area* Control;
        float Length;
        float Breadth;
        float GapBefore = 0;
        bool IsStretched = false;    // in length; `Length` is 0 until `StretchOrShorten` sets it
    };
    /// Returns the child controls with the sizes that they need in a list of this breadth.
    std::vector<Entry> Entries(float breadth) const;
    static void StretchOrShorten(std::vector<Entry>& entries, float maxLength);
};
