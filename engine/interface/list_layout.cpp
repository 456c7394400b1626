#include "engine/interface/list_layout.h"

#include "engine/interface/scroll_view.h"

namespace {
constexpr float AnyWidth = 0;    // for `WantedSize`: the width isn't limited

/// Returns the share of the free space across the list that lies before a control: to its left in a column, above it in a row.
float ShareBefore(ListLayout::Align align)
{
    switch (align) {
    case ListLayout::Align::Start: return 0;
    case ListLayout::Align::Middle: return 0.5f;
    case ListLayout::Align::End: break;
    }
    return 1;
}
}

/// Returns the child controls with the sizes that they ask for. `Length` is measured along the list, `Breadth` across it. `Arrange` changes
/// these if there is too much or too little room.
std::vector<ListLayout::Entry> ListLayout::Entries(float breadth) const
{
    const bool isColumn = m_Direction == Direction::Down;
    std::vector<Entry> entries;
    bool isFirst = true;
    for (Area* area : ChildAreas(Object())) {
        const Vec2 wanted = area->WantedSize(isColumn ? breadth : AnyWidth);
        Entry entry{.Control = area, .Length = isColumn ? wanted.y : wanted.x, .Breadth = isColumn ? wanted.x : wanted.y};
        const bool stretches = isColumn ? area->StretchesVertically() : area->StretchesHorizontally();
        // An area that stretches asks for no length, unless `Area::SetFit` gives it the length of its content.
        entry.IsStretched = stretches && entry.Length == 0;
        if (entry.Length > 0 || entry.IsStretched) {
            entry.GapBefore = isFirst ? 0 : m_Gap;
            isFirst = false;
        }
        entries.push_back(entry);
    }
    return entries;
}

/// Returns the size of all child controls one after the other, with the gaps between them and the margins. `width` is the width that is
/// available; 0 means that it isn't limited.
Vec2 ListLayout::WantedSize(float width) const
{
    const bool isColumn = m_Direction == Direction::Down;
    float length = 0, breadth = 0;
    for (const auto& entry : Entries(width > 0 ? width - m_Margins.Sum().x : AnyWidth)) {
        length += entry.GapBefore + entry.Length;
        breadth = std::max(breadth, entry.Breadth);
    }
    return m_Margins.Sum() + (isColumn ? Vec2{breadth, length} : Vec2{length, breadth});
}

/// Places the child controls one after the other. Lengths are measured along the list, breadths across it.
void ListLayout::Arrange(Vec2 size)
{
    const bool isColumn = m_Direction == Direction::Down;
    const Vec2 room = size - m_Margins.Sum();
    const float breadth = isColumn ? room.x : room.y;
    auto entries = Entries(breadth);
    float freeLength = isColumn ? room.y : room.x;
    int stretchedCount = 0;
    for (const auto& entry : entries) {
        freeLength -= entry.GapBefore + entry.Length;
        stretchedCount += entry.IsStretched;
    }
    for (auto& entry : entries) {    // without enough room, a list that scrolls gets shorter
        if (freeLength < 0 && entry.Control->Get<ScrollView>()) {
            entry.Length = std::max(0.0f, entry.Length + freeLength);
            freeLength = 0;    // so only the first list that scrolls gets shorter
        }
    }
    const float stretchedLength = stretchedCount ? std::max(0.0f, freeLength / static_cast<float>(stretchedCount)) : 0;

    float position = 0;    // along the list
    for (const auto& entry : entries) {
        const float length = entry.IsStretched ? stretchedLength : entry.Length;
        const bool fillsBreadth = isColumn ? entry.Control->StretchesHorizontally() : entry.Control->StretchesVertically();
        const float ownBreadth = fillsBreadth ? breadth : entry.Breadth;
        const float breadthBefore = (breadth - ownBreadth) * ShareBefore(m_Align);
        position += entry.GapBefore;
        const Vec2 controlSize = isColumn ? Vec2{ownBreadth, length} : Vec2{length, ownBreadth};
        // From the upper left corner of the room, to the right and down.
        const Vec2 corner = isColumn ? Vec2{breadthBefore, position} : Vec2{position, breadthBefore};
        // From the middle of the list to the middle of the control; y points up.
        const Vec2 middle{-size.x / 2 + m_Margins.Left + corner.x + controlSize.x / 2,
                          size.y / 2 - m_Margins.Top - corner.y - controlSize.y / 2};
        entry.Control->SetPlace(middle, controlSize);
        position += length;
    }
}
