#include "engine/interface/image.h"

#include "engine/drawing/canvas.h"

void Image::SetPicture(Drawing picture)
{
    m_Picture = picture;
    m_IsBox = false;
}

void Image::Draw(Canvas& canvas, Rect area, Color tint) const
{
    const Color glow = m_Glow > 0 ? Color{} : Color{0, 0, 0};
    const Color own = Lerp(m_Tint, glow.WithAlpha(m_Tint.a), std::abs(m_Glow)) * tint;
    if (!m_IsBox)
        m_Picture.DrawInto(canvas, area, own, m_IsWithoutFrame);
    else if (own.a > 0)
        canvas.Box(area, m_Corner, own);
    if (m_BorderWidth > 0)
        canvas.Frame(area, m_Corner, m_BorderWidth, m_BorderTint * tint);
}
