#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"

/// Puts the controls below its object one after the other, in the order of the tree: a column from the top, or a row from
/// the left. Those that stretch across it take its whole breadth, the others lie at its start, middle or end. One without
/// any length leaves no gap; where the room is short, one that scrolls gives way.
class ListLayout : public Component, public Layout {
public:
    enum class Direction : uint8_t { Down, Across };
    enum class Align : uint8_t { Start, Middle, End };

    explicit ListLayout(Direction direction, float gap = 0, Margins margins = Margins(), Align align = Align::Middle)
        : m_Margins(margins), m_Gap(gap), m_Direction(direction), m_Align(align)
    {
    }

    Vec2 WantedSize(float width) const override;
    void Arrange(Vec2 size) override;

    Margins m_Margins;
    float m_Gap;    // between two controls
    Direction m_Direction;
    Align m_Align;

private:
    struct Entry {
        Area* Box;
        float Length, Breadth;    // wanted, along the list and across
        float GapBefore = 0;
        bool Shares = false;    // what room the others leave
    };
    std::vector<Entry> Entries(float breadth) const;
};
