#include "engine/interface/list_layout.h"

#include "engine/interface/scroll_view.h"

#include <utility>

std::vector<ListLayout::Entry> ListLayout::Entries(float breadth) const
{
    const bool isColumn = m_Direction == Direction::Down;
    std::vector<Entry> entries;
    bool isFirst = true;
    for (Area* area : Arranged(Object())) {
        const Vec2 wanted = area->WantedSize(isColumn ? breadth : 0);
        Entry entry{.Box = area, .Length = isColumn ? wanted.y : wanted.x, .Breadth = isColumn ? wanted.x : wanted.y};
        entry.Shares = entry.Length == 0 && (isColumn ? area->StretchesUp() : area->StretchesAcross());
        if (entry.Length > 0 || entry.Shares)
            entry.GapBefore = std::exchange(isFirst, false) ? 0 : m_Gap;
        entries.push_back(entry);
    }
    return entries;
}

Vec2 ListLayout::WantedSize(float width) const
{
    const bool isColumn = m_Direction == Direction::Down;
    float length = 0, breadth = 0;
    for (const auto& entry : Entries(width > 0 ? width - m_Margins.Sum().x : 0)) {
        length += entry.GapBefore + entry.Length;
        breadth = std::max(breadth, entry.Breadth);
    }
    return m_Margins.Sum() + (isColumn ? Vec2{breadth, length} : Vec2{length, breadth});
}

void ListLayout::Arrange(Vec2 size)
{
    const bool isColumn = m_Direction == Direction::Down;
    const Vec2 room = size - m_Margins.Sum();
    const float breadth = isColumn ? room.x : room.y;
    auto entries = Entries(breadth);
    float left = isColumn ? room.y : room.x;
    int sharing = 0;
    for (const auto& entry : entries) {
        left -= entry.GapBefore + entry.Length;
        sharing += entry.Shares;
    }
    for (auto& entry : entries) {
        if (left < 0 && entry.Box->Get<ScrollView>())
            entry.Length = std::max(0.0f, entry.Length + std::exchange(left, 0.0f));
    }
    const float share = sharing ? std::max(0.0f, left / static_cast<float>(sharing)) : 0;

    float at = 0;    // along the list
    for (const auto& entry : entries) {
        const Area& area = *entry.Box;
        const float along = entry.Shares ? share : entry.Length;
        const bool isWhole = isColumn ? area.StretchesAcross() : area.StretchesUp();
        const float across = isWhole ? breadth : entry.Breadth;
        const float free = (breadth - across) * (m_Align == Align::Start ? 0 : m_Align == Align::Middle ? 0.5f : 1);
        at += entry.GapBefore;
        // From the upper left corner of the room, to the right and down.
        const Vec2 box = isColumn ? Vec2{across, along} : Vec2{along, across};
        const Vec2 corner = isColumn ? Vec2{free, at} : Vec2{at, free};
        entry.Box->Put({-size.x / 2 + m_Margins.Left + corner.x + box.x / 2, size.y / 2 - m_Margins.Top - corner.y - box.y / 2}, box);
        at += along;
    }
}
