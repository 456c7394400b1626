#include "engine/interface/label.h"

#include "engine/interface/area.h"

namespace {
// If a word is wider than the label, the letters shrink at most to this share of their size. If the word is still too wide, it is broken.
constexpr float MinShareForLongWords = 0.7f;
constexpr float Tolerance = 0.5f;    // a text still fits if it is larger than its area by at most this many units

/// Makes the letters of a text smaller if the text is too wide. A `width` of 0 means that the width isn't limited.
TextStyle ShrinkToWidth(float width, std::string_view text, TextStyle style, float minSize)
{
    if (width <= 0)
        return style;
    if (minSize > 0) {    // with 0, a text that is too wide gets several lines instead
        const float textWidth = TextBlock(text, style).Size().x;
        if (textWidth > width)
            style.Size = std::max(minSize, std::floor(style.Size * width / textWidth));
    }
    // Even in a text of several lines, each word must fit into a line. For that, the letters may get smaller than `minSize`.
    const float wordWidth = WidestWordWidth(text, style);
    if (wordWidth > width) {
        const float fittingSize = std::floor(style.Size * width / wordWidth);
        style.Size = std::max(style.Size * MinShareForLongWords, fittingSize);
    }
    return style;
}
}

Label::Label(ControlText text, float size, Color tint) : m_Text(std::move(text))
{
    m_Style.Size = size;
    m_Style.Tint = tint;
}

/// Returns the text, laid out for this width. Keeps the result, because the same one is needed in each frame.
const TextBlock& Label::Block(float width) const
{
    const bool isUpToDate = m_BlockKey && m_BlockKey->Width == width && m_BlockKey->MinSize == m_MinSize && m_BlockKey->Style == m_Style &&
                            m_BlockKey->Text == Text();
    if (isUpToDate)
        return m_Block;
    m_BlockKey = {Text(), m_Style, width, m_MinSize};
    m_Block = TextBlock(Text(), ShrinkToWidth(width, Text(), m_Style, m_MinSize), width);
    return m_Block;
}

Vec2 Label::WantedSize(float width) const { return Block(width).Size(); }

void Label::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const auto& block = Block(area.Size().x);
    const float spaceAbove = m_StartsAtTop ? 0 : (area.Size().y - block.Size().y) / 2;
    block.Draw(canvas, {area.Min.x, area.Max.y - spaceAbove}, tint);
}

bool Label::Fits() const
{
    const Vec2 areaSize = Get<Area>()->Size();
    const auto text = std::string_view(Text()).substr(0, Text().find_last_not_of('\n') + 1);    // without empty lines at its end
    const auto style = ShrinkToWidth(areaSize.x, text, m_Style, m_MinSize);
    const float emptySpace = (style.LineHeight - 1) * style.Size;    // above the first line and below the last one
    const float textHeight = TextBlock(text, style, areaSize.x).Size().y - emptySpace;
    return WidestWordWidth(text, style) <= areaSize.x + Tolerance && textHeight <= areaSize.y + Tolerance;
}

Rect Label::TextBounds() const
{
    const Rect area = Get<Area>()->Bounds();
    const Vec2 size = Block(area.Size().x).Size();
    const Vec2 freeSpace = area.Size() - size;
    const float left = area.Min.x + freeSpace.x * ShareOfFreeSpaceOnLeft(m_Style.Align);
    const float top = area.Max.y - (m_StartsAtTop ? 0 : freeSpace.y / 2);
    const float emptySpace = (m_Style.LineHeight - 1) * m_Style.Size / 2;    // above the first line, and also below the last one
    return {{left, top - size.y + emptySpace}, {left + size.x, top - emptySpace}};
}
