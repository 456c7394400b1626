#include "engine/drawing/halo.h"

#include "engine/drawing/canvas.h"

void Halo::Draw(Canvas& canvas) const
{
    constexpr float Width = 0.03f;    // units
    for (const auto& limb : m_Limbs) {
        if (limb && limb->IsActive() && limb->IsVisible())
            limb->DrawShape(canvas, Width, m_Tint);
    }
}
