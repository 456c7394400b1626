#include "engine/drawing/sprite.h"

void Sprite::Draw(Canvas& canvas) const
{
    if (FullTint().a > 0)
        m_Drawing.Draw(canvas, Object().ToWorld(), FullTint());
}
