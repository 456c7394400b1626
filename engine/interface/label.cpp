#include "engine/interface/label.h"

#include "engine/interface/area.h"

namespace {
constexpr float SmallestForLongWords = 0.7f;    // of its size, before a word breaks
}

Label::Label(std::string text, float size, Color tint) : m_Text(std::move(text))
{
    m_Style.Size = size;
    m_Style.Tint = tint;
}

const TextBlock& Label::Block(float width) const
{
    if (m_LaidOut && m_LaidOut->Width == width && m_LaidOut->SmallestSize == m_SmallestSize && m_LaidOut->Style == m_Style &&
        m_LaidOut->Text == m_Text)
        return m_Block;
    m_LaidOut = {m_Text, m_Style, width, m_SmallestSize};
    TextStyle style = m_Style;
    if (m_SmallestSize > 0 && width > 0) {
        const float whole = TextBlock(m_Text, style).Size().x;
        if (whole > width)
            style.Size = std::max(m_SmallestSize, std::floor(style.Size * width / whole));
    }
    m_Block = TextBlock(m_Text, style, width);
    for (const float smallest = style.Size * SmallestForLongWords; m_Block.BreaksWords() && style.Size - 1 >= smallest;) {
        --style.Size;
        m_Block = TextBlock(m_Text, style, width);
    }
    return m_Block;
}

bool Label::Fits() const
{
    const Vec2 room = Get<Area>()->Size();
    const auto& block = Block(room.x);
    const float freeAboveAndBelow = (m_Style.LineHeight - 1) * m_Style.Size;    // of its lines
    return !block.BreaksWords() && block.Size().y - freeAboveAndBelow <= room.y;
}

Vec2 Label::WantedSize(float width) const { return Block(width).Size(); }

void Label::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const auto& block = Block(area.Size().x);
    const float free = m_StartsAtTop ? 0 : (area.Size().y - block.Size().y) / 2;
    block.Draw(canvas, {area.Min.x, area.Max.y - free}, tint);
}
