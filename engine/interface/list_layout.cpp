#include "engine/interface/list_layout.h"

Vec2 ListLayout::WantedSize(float width) const
{
    const bool isColumn = m_Direction == Direction::Down;
    const float room = width > 0 && isColumn ? width - m_Margins.Sum().x : 0;
    Vec2 sum;
    const auto areas = Arranged(Object());
    for (const Area* area : areas) {
        const Vec2 size = area->WantedSize(room);
        sum = isColumn ? Vec2{std::max(sum.x, size.x), sum.y + size.y} : Vec2{sum.x + size.x, std::max(sum.y, size.y)};
    }
    const float gaps = areas.empty() ? 0 : m_Gap * static_cast<float>(areas.size() - 1);
    return sum + m_Margins.Sum() + (isColumn ? Vec2{0, gaps} : Vec2{gaps, 0});
}

void ListLayout::Arrange(Vec2 size)
{
    const bool isColumn = m_Direction == Direction::Down;
    const auto areas = Arranged(Object());
    const Vec2 room = size - m_Margins.Sum();
    const float length = isColumn ? room.y : room.x;
    const float breadth = isColumn ? room.x : room.y;

    std::vector<Vec2> sizes;
    float left = length - m_Gap * (static_cast<float>(areas.size()) - 1);
    int sharing = 0;
    const auto shares = [&](const Area& area, Vec2 wanted) {
        return isColumn ? area.StretchesUp() && wanted.y == 0 : area.StretchesAcross() && wanted.x == 0;
    };
    for (const Area* area : areas) {
        const Vec2 wanted = area->WantedSize(isColumn ? breadth : 0);
        sizes.push_back(wanted);
        left -= isColumn ? wanted.y : wanted.x;
        sharing += shares(*area, wanted);
    }
    const float share = sharing ? std::max(0.0f, left / static_cast<float>(sharing)) : 0;

    float at = 0;    // along the list
    for (size_t i = 0; i < areas.size(); ++i) {
        const Area& area = *areas[i];
        const float along = shares(area, sizes[i]) ? share : isColumn ? sizes[i].y : sizes[i].x;
        const bool isWhole = isColumn ? area.StretchesAcross() : area.StretchesUp();
        const float across = isWhole ? breadth : isColumn ? sizes[i].x : sizes[i].y;
        const float free = (breadth - across) * (m_Align == Align::Start ? 0 : m_Align == Align::Middle ? 0.5f : 1);
        // From the upper left corner of the room, to the right and down.
        const Vec2 box = isColumn ? Vec2{across, along} : Vec2{along, across};
        const Vec2 corner = isColumn ? Vec2{free, at} : Vec2{at, free};
        areas[i]->Put({-size.x / 2 + m_Margins.Left + corner.x + box.x / 2, size.y / 2 - m_Margins.Top - corner.y - box.y / 2},
                      box);
        at += along + m_Gap;
    }
}
