#include "engine/interface/list_layout.h"

#include "engine/interface/scroll_view.h"

namespace {
constexpr float UnlimitedWidth = 0;    // for `WantedSize`

/// In a column, controls are aligned to the left, middle or right; in a row, to the top, middle or bottom. Returns how much of the free
/// space lies before a control: 0, a half or 1.
float ShareOfFreeSpaceBefore(ListLayout::Align align)
{
    switch (align) {
    case ListLayout::Align::Start: return 0;
    case ListLayout::Align::Middle: return 0.5f;
    case ListLayout::Align::End: break;
    }
    return 1;
}
}

/// Returns the child controls with the sizes that they ask for. `Length` is measured along the list, `Breadth` across it.
std::vector<ListLayout::Entry> ListLayout::Entries(float breadth) const
{
    const bool isColumn = m_Direction == Direction::Down;
    std::vector<Entry> entries;
    bool isFirst = true;
    for (Area* area : ChildAreas(Object())) {
        const Vec2 wanted = area->WantedSize(isColumn ? breadth : UnlimitedWidth);
        Entry entry{.Control = area, .Length = isColumn ? wanted.y : wanted.x, .Breadth = isColumn ? wanted.x : wanted.y};
        const bool canStretch = isColumn ? area->StretchesVertically() : area->StretchesHorizontally();
        const bool hasLengthOfContent = entry.Length != 0;    // `Area::SetFit` also gives a length to controls that could stretch
        entry.IsStretched = canStretch && !hasLengthOfContent;
        const bool isEmpty = entry.Length <= 0 && !entry.IsStretched;
        if (!isEmpty) {
            entry.GapBefore = isFirst ? 0 : m_Gap;
            isFirst = false;
        }
        entries.push_back(entry);
    }
    return entries;
}

/// Returns the size that the list needs for all its child controls, the gaps between them and the margins. A `width` of 0 means that the
/// width isn't limited.
Vec2 ListLayout::WantedSize(float width) const
{
    const bool isColumn = m_Direction == Direction::Down;
    float length = 0, breadth = 0;
    const float availableWidth = width > 0 ? width - m_Margins.Sum().x : UnlimitedWidth;
    for (const auto& entry : Entries(availableWidth)) {
        length += entry.GapBefore + entry.Length;
        breadth = std::max(breadth, entry.Breadth);
    }
    return m_Margins.Sum() + (isColumn ? Vec2{breadth, length} : Vec2{length, breadth});
}

/// Places the child controls one after the other. Lengths are measured along the list, breadths across it.
void ListLayout::Arrange(Vec2 size)
{
    const bool isColumn = m_Direction == Direction::Down;
    const Vec2 sizeInsideMargins = size - m_Margins.Sum();
    const float breadth = isColumn ? sizeInsideMargins.x : sizeInsideMargins.y;
    auto entries = Entries(breadth);
    StretchOrShorten(entries, isColumn ? sizeInsideMargins.y : sizeInsideMargins.x);

    float position = 0;    // along the list
    for (const auto& entry : entries) {
        position += entry.GapBefore;
        const bool fillsBreadth = isColumn ? entry.Control->StretchesHorizontally() : entry.Control->StretchesVertically();
        const float ownBreadth = fillsBreadth ? breadth : entry.Breadth;
        const float breadthBefore = (breadth - ownBreadth) * ShareOfFreeSpaceBefore(m_Align);
        const Vec2 controlSize = isColumn ? Vec2{ownBreadth, entry.Length} : Vec2{entry.Length, ownBreadth};
        // From the upper left corner inside the margins, to the right and down.
        const Vec2 corner = isColumn ? Vec2{breadthBefore, position} : Vec2{position, breadthBefore};
        // From the middle of the list to the middle of the control; y points up.
        const Vec2 middle{-size.x / 2 + m_Margins.Left + corner.x + controlSize.x / 2,
                          size.y / 2 - m_Margins.Top - corner.y - controlSize.y / 2};
        entry.Control->PlaceAt(middle, controlSize);
        position += entry.Length;
    }
}

/// Divides the free length among the controls that stretch. If the other controls need more than `maxLength`, shortens the first
/// `ScrollView`.
void ListLayout::StretchOrShorten(std::vector<Entry>& entries, float maxLength)
{
    float freeLength = maxLength;
    int stretchedCount = 0;
    for (const auto& entry : entries) {
        freeLength -= entry.GapBefore + entry.Length;    // `Length` is still 0 if the control stretches
        stretchedCount += entry.IsStretched;
    }
    if (freeLength < 0) {
        const auto list = std::ranges::find_if(entries, [](const Entry& entry) { return entry.Control->Get<ScrollView>() != nullptr; });
        if (list != entries.end())
            list->Length = std::max(0.0f, list->Length + freeLength);
        return;
    }
    for (auto& entry : entries) {
        if (entry.IsStretched)
            entry.Length = freeLength / static_cast<float>(stretchedCount);
    }
}
