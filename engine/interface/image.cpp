#include "engine/interface/image.h"

#include "engine/drawing/canvas.h"

void Image::SetPicture(Drawing picture)
{
    m_Picture = picture;
    m_IsBox = false;
}

void Image::Draw(Canvas& canvas, Rect area, Color tint) const
{
    // A brightness of 1 makes the image white, -1 makes it black, and 0 changes nothing.
    const Color whiteOrBlack = m_Brightness > 0 ? Color{1, 1, 1} : Color{0, 0, 0};
    const Color finalTint = Lerp(m_Tint, whiteOrBlack.WithAlpha(m_Tint.a), std::abs(m_Brightness)) * tint;
    if (!m_IsBox)    // the frame of a drawing is its size together with the empty space around it
        m_Picture.DrawInto(canvas, area, finalTint, m_IgnoresDrawingFrame);
    else if (finalTint.a > 0)
        canvas.Box(area, m_CornerRadius, finalTint);
    if (m_BorderWidth > 0)
        canvas.Frame(area, m_CornerRadius, m_BorderWidth, m_BorderTint * tint);
}
