#include "engine/drawing/sprite.h"

void Sprite::Draw(Canvas& canvas) const
{
    const Color tint = m_Tint * m_MotionTint;
    if (tint.a > 0)
        m_Drawing.Draw(canvas, Object().ToWorld(), tint);
}
