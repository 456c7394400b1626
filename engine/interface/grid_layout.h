#pragma once

#include "engine/interface/area.h"
#include "engine/interface/layout.h"

/// Places the child controls in cells of the same size, row by row from the upper left.
class GridLayout : public Component, public Layout {
public:
    /// With 0 columns, each row has as many cells as fit. With a cell width of 0, the cells of a row share the whole width.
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
