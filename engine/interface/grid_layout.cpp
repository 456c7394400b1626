#include "engine/interface/grid_layout.h"

int GridLayout::ColumnsIn(float width) const
{
    if (m_Columns > 0)
        return m_Columns;
    const float room = width - m_Margins.Sum().x + m_Gap.x;
    const float column = m_Cell.x + m_Gap.x;
    constexpr float rounding = 0.001f;    // a row that fits exactly must not break
    return column > 0 ? std::max(1, static_cast<int>(room / column + rounding)) : 1;
}

Vec2 GridLayout::WantedSize(float width) const
{
    const int count = static_cast<int>(Arranged(Object()).size());
    const int columns = width > 0 || m_Columns > 0 ? ColumnsIn(width) : std::max(1, count);
    const int rows = (count + columns - 1) / columns;
    const auto length = [](int cells, float cell, float gap) { return cells ? static_cast<float>(cells) * (cell + gap) - gap : 0; };
    return m_Margins.Sum() + Vec2{length(std::min(columns, count), m_Cell.x, m_Gap.x), length(rows, m_Cell.y, m_Gap.y)};
}

void GridLayout::Arrange(Vec2 size)
{
    const int columns = ColumnsIn(size.x);
    Vec2 cell = m_Cell;
    if (cell.x == 0)
        cell.x = (size.x - m_Margins.Sum().x + m_Gap.x) / static_cast<float>(columns) - m_Gap.x;
    const Vec2 corner{-size.x / 2 + m_Margins.Left, size.y / 2 - m_Margins.Top};
    int number = 0;
    for (Area* area : Arranged(Object())) {
        const auto column = static_cast<float>(number % columns);
        const auto row = static_cast<float>(number / columns);
        area->Put(corner + Vec2{column * (cell.x + m_Gap.x) + cell.x / 2, -row * (cell.y + m_Gap.y) - cell.y / 2}, cell);
        ++number;
    }
}
