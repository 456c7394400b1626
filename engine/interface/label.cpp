#include "engine/interface/label.h"

#include "engine/interface/area.h"

namespace {
constexpr float SmallestForLongWords = 0.7f;    // of the size; then the word breaks
constexpr float Tolerance = 0.5f;

/// How a text of this style is written where the width is short: smaller, down to `smallest`, if that keeps it on one line (0 lets
/// it wrap), and smaller still rather than break a word.
TextStyle FittedTo(float width, std::string_view text, TextStyle style, float smallest)
{
    if (width <= 0)
        return style;
    if (smallest > 0) {
        const float whole = TextBlock(text, style).Size().x;
        if (whole > width)
            style.Size = std::max(smallest, std::floor(style.Size * width / whole));
    }
    const float widest = WidestWord(text, style);
    if (widest > width)
        style.Size = std::max(style.Size * SmallestForLongWords, std::floor(style.Size * width / widest));
    return style;
}
}

Label::Label(Wording text, float size, Color tint) : m_Text(std::move(text))
{
    m_Style.Size = size;
    m_Style.Tint = tint;
}

const TextBlock& Label::Block(float width) const
{
    if (m_LaidOut && m_LaidOut->Width == width && m_LaidOut->SmallestSize == m_SmallestSize && m_LaidOut->Style == m_Style &&
        m_LaidOut->Text == Text())
        return m_Block;
    m_LaidOut = {Text(), m_Style, width, m_SmallestSize};
    m_Block = TextBlock(Text(), FittedTo(width, Text(), m_Style, m_SmallestSize), width);
    return m_Block;
}

Vec2 Label::WantedSize(float width) const { return Block(width).Size(); }

void Label::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const auto& block = Block(area.Size().x);
    const float free = m_StartsAtTop ? 0 : (area.Size().y - block.Size().y) / 2;
    block.Draw(canvas, {area.Min.x, area.Max.y - free}, tint);
}

bool Label::Fits() const
{
    const Vec2 room = Get<Area>()->Size();
    const auto text = std::string_view(Text()).substr(0, Text().find_last_not_of('\n') + 1);    // empty lines at its end need no room
    const auto style = FittedTo(room.x, text, m_Style, m_SmallestSize);
    const float freeAboveAndBelow = (style.LineHeight - 1) * style.Size;    // of the lines
    return WidestWord(text, style) <= room.x + Tolerance &&
           TextBlock(text, style, room.x).Size().y - freeAboveAndBelow <= room.y + Tolerance;
}

Rect Label::Written() const
{
    const Rect area = Get<Area>()->Bounds();
    const Vec2 size = Block(area.Size().x).Size(), free = area.Size() - size;
    const float part = m_Style.Align == TextAlign::Left ? 0 : m_Style.Align == TextAlign::Right ? 1 : 0.5f;
    const Vec2 corner{area.Min.x + free.x * part, area.Max.y - (m_StartsAtTop ? 0 : free.y / 2)};
    const float freeAbove = (m_Style.LineHeight - 1) * m_Style.Size / 2;
    return {{corner.x, corner.y - size.y + freeAbove}, {corner.x + size.x, corner.y - freeAbove}};
}
