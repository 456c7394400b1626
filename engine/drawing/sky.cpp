#include "engine/drawing/sky.h"

#include "engine/drawing/canvas.h"
#include "engine/drawing/camera.h"

void Sky::Draw(Canvas& canvas) const
{
    const Affine view = canvas.View();
    const auto camera = Camera::Main();
    const float width = camera ? (camera->ToScreen() * camera->View().Max).x : 1920;
    const float horizon = std::clamp((view * Vec2{0, m_HorizonHeight}).y, 0.0f, 1000.0f);
    const float middle = horizon + (1080 - horizon) * 0.45f;
    canvas.SetView({});
    canvas.Gradient({{0, 0}, {width, horizon}}, m_Horizon, m_Horizon);
    canvas.Gradient({{0, horizon}, {width, middle}}, m_Horizon, m_Middle);
    canvas.Gradient({{0, middle}, {width, 1080}}, m_Middle, m_Top);
    if (m_Light.a > 0) {
        const Vec2 at{m_LightPlace.x * width, m_LightPlace.y * 1080};
        for (const float part : {1.0f, 0.6f, 0.35f})
            canvas.Disc(at, m_LightSize * part, m_Light.WithAlpha(m_Light.a * 0.5f), m_Light.WithAlpha(0));
    }
    canvas.SetView(view);
}
