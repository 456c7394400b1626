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
    Rect filled = area;
    if (m_FillFrom == FillFrom::Left)
        filled.Max.x = Lerp(area.Min.x, area.Max.x, m_Fill);
    else
        filled.Max.y = Lerp(area.Min.y, area.Max.y, m_Fill);
    if (m_Fill > 0 && m_IsBox && own.a > 0) {
        canvas.Box(filled, m_Corner, own);
    } else if (m_Fill > 0 && m_Fill < 1) {
        canvas.PushClip(Around(canvas.View(), filled));
        m_Picture.DrawInto(canvas, area, own);
        canvas.PopClip();
    } else if (m_Fill > 0) {
        m_Picture.DrawInto(canvas, area, own);
    }
    if (m_BorderWidth > 0)
        canvas.Frame(area, m_Corner, m_BorderWidth, m_BorderTint * tint);
}
