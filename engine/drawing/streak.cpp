#include "engine/drawing/streak.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

void Streak::Show(Vec2 from, Vec2 to, float seconds)
{
    m_From = from;
    m_To = to;
    m_Seconds = seconds;
    m_End = Time::Now() + seconds;
}

void Streak::Draw(Canvas& canvas) const
{
    const float left = static_cast<float>(m_End - Time::Now()) / m_Seconds;
    if (left <= 0)
        return;
    canvas.SetGlowing(true);
    canvas.Streak(m_From, m_To, m_Width, m_Tint.WithAlpha(m_Tint.a * std::min(left * 1.5f, 1.0f)));
    canvas.SetGlowing(false);
}
