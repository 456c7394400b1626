#include "engine/drawing/streak.h"

#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

void Streak::Show(Vec2 from, Vec2 to, float seconds)
{
    m_From = from;
    m_To = to;
    m_Duration = seconds;
    m_EndsAt = Time::Now() + seconds;
}

void Streak::Draw(Canvas& canvas) const
{
    const float shareLeft = static_cast<float>(m_EndsAt - Time::Now()) / m_Duration;
    if (shareLeft <= 0)
        return;
    const float alpha = m_Tint.a * std::min(shareLeft * 1.5f, 1.0f);    // the line begins to fade after a third of its time
    canvas.SetGlowing(true);
    canvas.Streak(m_From, m_To, m_Width, m_Tint.WithAlpha(alpha));
    canvas.SetGlowing(false);
}
