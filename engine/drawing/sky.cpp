#include "engine/drawing/sky.h"

#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"

void Sky::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const float width = Screen::Width();
    const float horizon = std::clamp((view * Vec2{0, m_HorizonHeight}).y, 0.0f, 1000.0f);
    const float middle = horizon + (Screen::Height - horizon) * 0.45f;
    canvas.SetView({});
    canvas.Gradient({{0, 0}, {width, horizon}}, m_Horizon, m_Horizon);
    canvas.Gradient({{0, horizon}, {width, middle}}, m_Horizon, m_Middle);
    canvas.Gradient({{0, middle}, {width, Screen::Height}}, m_Middle, m_Top);
    DrawLight(canvas, 1);
    canvas.SetView(view);
}

void Sky::DrawLight(Canvas& canvas, float strength) const
{
    if (m_Light.a <= 0)
        return;
    const Vec2 at{m_LightPlace.x * Screen::Width(), m_LightPlace.y * Screen::Height};
    for (const float part : {1.0f, 0.6f, 0.35f})
        canvas.Disc(at, m_LightSize * part, m_Light.WithAlpha(m_Light.a * 0.5f * strength), m_Light.WithAlpha(0));
}
