#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"

/// Puts the controls below its object into cells of one size, row by row from the upper left.
class GridLayout : public Component, public Layout {
public:
    /// Without a number of columns, as many as fit. A cell of no width shares the row with its neighbours.
    explicit GridLayout(Vec2 cell, Vec2 gap = {}, Margins margins = Margins(), int columns = 0)
        : m_Cell(cell), m_Gap(gap), m_Margins(margins), m_Columns(columns)
    {
    }

    Vec2 WantedSize(float width) const override;
    void Arrange(Vec2 size) override;

    Vec2 m_Cell, m_Gap;
    Margins m_Margins;
    int m_Columns;

private:
    int ColumnsIn(float width) const;
};
