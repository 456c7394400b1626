#include "engine/interface/grid_layout.h"

/// Returns the number of columns. Only depends on the width if `m_Columns` is 0: then as many columns as fit, but at least one.
int GridLayout::ColumnsIn(float width) const
{
    if (m_Columns > 0)
        return m_Columns;
    // Plus a gap, because `columnWidth` has one even for the last column.
    const float availableWidth = width - m_Margins.Sum().x + m_Gap.x;
    const float columnWidth = m_Cell.x + m_Gap.x;
    constexpr float RoundingError = 0.001f;    // so that a row that fits exactly doesn't lose its last column
    return columnWidth > 0 ? std::max(1, static_cast<int>(availableWidth / columnWidth + RoundingError)) : 1;
}

/// Returns the size of all cells with the gaps between them and the margins, if the grid may be at most `width` wide. 0 means any width.
Vec2 GridLayout::WantedSize(float width) const
{
    const int count = static_cast<int>(ChildAreas(Object()).size());
    const bool isWidthLimited = width > 0;
    const bool hasFixedColumns = m_Columns > 0;
    const bool isSingleRow = !isWidthLimited && !hasFixedColumns;
    const int columns = isSingleRow ? std::max(1, count) : ColumnsIn(width);
    const int rows = (count + columns - 1) / columns;    // rounded up
    const auto totalLength = [](int cells, float cell, float gap) { return cells ? static_cast<float>(cells) * (cell + gap) - gap : 0; };
    const int usedColumns = std::min(columns, count);
    return m_Margins.Sum() + Vec2{totalLength(usedColumns, m_Cell.x, m_Gap.x), totalLength(rows, m_Cell.y, m_Gap.y)};
}

void GridLayout::Arrange(Vec2 size)
{
    const int columns = ColumnsIn(size.x);
    Vec2 cell = m_Cell;
    if (cell.x == 0)    // then the cells and the gaps between them fill the width
        cell.x = (size.x - m_Margins.Sum().x + m_Gap.x) / static_cast<float>(columns) - m_Gap.x;
    // The upper left corner of the first cell, from the middle of the grid.
    const Vec2 corner{-size.x / 2 + m_Margins.Left, size.y / 2 - m_Margins.Top};
    int number = 0;
    for (Area* area : ChildAreas(Object())) {
        const auto column = static_cast<float>(number % columns);
        const auto row = static_cast<float>(number / columns);
        const Vec2 cornerToMiddle{column * (cell.x + m_Gap.x) + cell.x / 2, -row * (cell.y + m_Gap.y) - cell.y / 2};
        area->PlaceAt(corner + cornerToMiddle, cell);
        ++number;
    }
}
