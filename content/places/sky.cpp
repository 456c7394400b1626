#include "content/places/sky.h"

#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
namespace {
/// From 0 to `end`, close together where the light changes most.
std::vector<float> Lines(float light, float size, float end, std::initializer_list<float> more)
{
    std::vector<float> lines = more;
    lines.insert(lines.end(), {0, light, end});
    for (const float part : {0.06f, 0.14f, 0.24f, 0.35f, 0.47f, 0.6f, 0.7f, 0.8f, 0.9f, 1.0f})
        lines.insert(lines.end(), {light - part * size, light + part * size});
    std::erase_if(lines, [end](float line) { return line < 0 || line > end; });
    std::sort(lines.begin(), lines.end());
    lines.erase(std::unique(lines.begin(), lines.end()), lines.end());
    return lines;
}

constexpr float EdgeStrength = 0.62f;    // of the lit edges, wherever the light stands
constexpr float LowestLight = 0.25f;     // part of the screen's height: legs are lit from above, too
constexpr float Bright = 0.55f;          // the middle of a sky before which dark bodies show by themselves
constexpr float MostOnRims = 0.66f;      // of the light, on the rims of dark bodies at night

float Brightness(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }
}

PlaceLight Sky::LightBelow() const
{
    const float darkness = std::clamp((Bright - Brightness(m_Middle)) * 2, 0.0f, MostOnRims);
    const Color pale = Lerp(m_Light, Color{}, 0.4f).WithAlpha(1);
    PlaceLight light;
    light.Edge = m_Light.WithAlpha(m_Light.a > 0 ? EdgeStrength : 0);
    light.From = Vec2{(m_LightPlace.x - 0.5f) * Screen::Width() / Screen::Height, std::max(m_LightPlace.y, LowestLight)}.Normalized();
    light.DarkRim = Lerp(light.DarkRim, pale, darkness);
    light.Air = Lerp(m_Horizon, m_Middle, 0.5f);
    return light;
}

void Sky::Draw(Canvas& canvas) const
{
    canvas.SetLight(LightBelow());
    const Affine view = canvas.View();
    const float horizon = std::clamp((view * Vec2{0, m_HorizonHeight}).y, 0.0f, 1000.0f);
    const float middle = horizon + (Screen::Height - horizon) * 0.45f;
    canvas.SetView({});
    DrawLight(canvas, 1, {horizon, middle}, [&](float y) {
        return y < middle ? Lerp(m_Horizon, m_Middle, std::max(y - horizon, 0.0f) / (middle - horizon))
                          : Lerp(m_Middle, m_Top, (y - middle) / (Screen::Height - middle));
    });
    canvas.SetView(view);
}

void Sky::DrawLight(Canvas& canvas, float strength, std::initializer_list<float> bends, const std::function<Color(float)>& behind) const
{
    const Vec2 light{m_LightPlace.x * Screen::Width(), m_LightPlace.y * Screen::Height};
    const auto columns = Lines(light.x, m_LightSize, Screen::Width(), {}), rows = Lines(light.y, m_LightSize, Screen::Height, bends);
    std::vector<Color> colors;
    for (const float y : rows) {
        const Color below = behind(y);
        for (const float x : columns) {
            const float distance = (Vec2{x, y} - light).Length() / m_LightSize;
            float shines = 1;    // how much of what is behind does so through three discs, each softer and wider
            for (const float radius : {1.0f, 0.6f, 0.35f})
                shines *= 1 - m_Light.a * 0.5f * strength * std::max(1 - distance / radius, 0.0f);
            const float alpha = 1 - shines + below.a * shines;
            colors.push_back(Lerp(below, m_Light, alpha > 0 ? (1 - shines) / alpha : 0).WithAlpha(alpha));
        }
    }
    canvas.Grid(columns, rows, colors);
}
}
