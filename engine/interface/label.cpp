#include "engine/interface/label.h"

#include "engine/interface/text_fit.h"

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
    m_Block = TextBlock(m_Text, FittedTo(width, m_Text, m_Style, m_SmallestSize), width);
    return m_Block;
}

Vec2 Label::WantedSize(float width) const { return Block(width).Size(); }

void Label::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const auto& block = Block(area.Size().x);
    const float free = m_StartsAtTop ? 0 : (area.Size().y - block.Size().y) / 2;
    block.Draw(canvas, {area.Min.x, area.Max.y - free}, tint);
}
