#include "content/places/lightning.h"

#include "engine/core/screen.h"
#include "engine/core/time.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
void Lightning::Draw(Canvas& canvas) const
{
    constexpr double Seconds = 0.45;    // of one stroke, which flickers once
    const double count = std::floor(Time::Now() / m_Pause);
    const auto chance = [count](double seed) { return std::abs(std::fmod(std::sin(count * 12.9898 + seed) * 43758.5453, 1.0)); };
    const double age = Time::Now() - (count + chance(1) * 0.8) * m_Pause;
    if (age < 0 || age > Seconds)
        return;
    const float light = static_cast<float>((1 - age / Seconds) * (age > 0.1 && age < 0.16 ? 0.2 : 1));
    const Affine view = canvas.View();
    const float horizon = (view * Vec2{}).y;
    canvas.SetView({});
    canvas.Gradient({{0, horizon}, Screen::Size()}, m_Flash.WithAlpha(m_Flash.a * light), m_Flash.WithAlpha(m_Flash.a * light * 0.4f));
    const float x = static_cast<float>(0.1 + 0.8 * chance(2)) * Screen::Width();
    m_Bolt.Draw(canvas, {view.a, 0, 0, view.d, x, horizon}, Color{1, 1, 1, light});
    canvas.SetView(view);
}
}
