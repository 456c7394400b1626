#include "content/places/sky.h"

#include "engine/core/screen.h"
#include "engine/drawing/canvas.h"

namespace Korvane {
namespace {
/// The sky is drawn as a grid whose crossings have different colors. Returns the positions of the grid's columns or rows: `otherLines`, and
/// many lines around the light, where the colors change most.
std::vector<float> GridLines(float lightPosition, float lightSize, float screenSize, std::initializer_list<float> otherLines)
{
    std::vector<float> lines = otherLines;
    lines.insert(lines.end(), {0, lightPosition, screenSize});
    for (const float share : {0.06f, 0.14f, 0.24f, 0.35f, 0.47f, 0.6f, 0.7f, 0.8f, 0.9f, 1.0f}) {
        const float distance = share * lightSize;
        lines.insert(lines.end(), {lightPosition - distance, lightPosition + distance});
    }
    const auto isOutsideScreen = [screenSize](float line) { return line < 0 || line > screenSize; };
    std::erase_if(lines, isOutsideScreen);
    std::sort(lines.begin(), lines.end());
    lines.erase(std::unique(lines.begin(), lines.end()), lines.end());
    return lines;
}

constexpr float EdgeStrength = 0.62f;          // 0 to 1; strength of the light on the edges of figures
constexpr float MinLightHeight = 0.25f;        // share of the screen's height; a lower sun or lamp lights figures as if it were this high
constexpr float BrightSky = 0.55f;             // 0 to 1; in front of a brighter sky, dark figures need no pale outline
constexpr float MaxOutlinePaleness = 0.66f;    // 0 to 1; how much the outline of dark figures takes the color of the light at night

float Brightness(Color color) { return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b; }
}

/// Returns how the light of this sky falls on the figures in front of it.
PlaceLight Sky::LightOnFigures() const
{
    constexpr Color white;
    const Color paleLight = Lerp(m_LightColor, white, 0.4f).WithAlpha(1);
    // The position of the light, from the middle of the screen's lower edge. 1 is the height of the screen.
    const float lightX = (m_LightPosition.x - 0.5f) * Screen::Width() / Screen::Height;
    const float lightY = std::max(m_LightPosition.y, MinLightHeight);
    // The outline of dark figures, `DarkRim`, becomes paler in front of a dark sky, so that they stay visible.
    const float outlinePaleness = std::clamp((BrightSky - Brightness(m_MiddleColor)) * 2, 0.0f, MaxOutlinePaleness);
    PlaceLight light;
    light.Edge = m_LightColor.WithAlpha(m_LightColor.a > 0 ? EdgeStrength : 0);
    light.Direction = Vec2{lightX, lightY}.Normalized();
    light.DarkRim = Lerp(light.DarkRim, paleLight, outlinePaleness);
    light.HazeColor = Lerp(m_HorizonColor, m_MiddleColor, 0.5f);
    return light;
}

/// Fills the screen with the sky, and sets the light for all figures that are drawn after it.
void Sky::Draw(Canvas& canvas) const
{
    canvas.SetLight(LightOnFigures());
    const Affine view = canvas.View();
    constexpr float maxHorizon = 1000;    // the screen is 1080 units high, so a little of the sky always stays visible
    const float horizon = std::clamp((view * Vec2{0, m_HorizonHeight}).y, 0.0f, maxHorizon);
    const float middle = horizon + (Screen::Height - horizon) * 0.45f;
    const auto colorAt = [&](float y) {
        if (y < middle)
            return Lerp(m_HorizonColor, m_MiddleColor, std::max(y - horizon, 0.0f) / (middle - horizon));
        return Lerp(m_MiddleColor, m_TopColor, (y - middle) / (Screen::Height - middle));
    };
    const auto colorStops = {horizon, middle};    // between these heights, the color changes evenly
    constexpr float fullStrength = 1;
    canvas.SetView({});    // the positions that follow are on the screen, not in the world
    DrawWithGlow(canvas, fullStrength, colorStops, colorAt);
    canvas.SetView(view);
}

void Sky::DrawWithGlow(Canvas& canvas, float strength, std::initializer_list<float> colorStops,
                       const std::function<Color(float)>& backgroundAt) const
{
    const Vec2 light{m_LightPosition.x * Screen::Width(), m_LightPosition.y * Screen::Height};
    const auto columns = GridLines(light.x, m_LightSize, Screen::Width(), {});
    const auto rows = GridLines(light.y, m_LightSize, Screen::Height, colorStops);
    std::vector<Color> colors;
    for (const float y : rows) {
        const Color background = backgroundAt(y);
        for (const float x : columns) {
            const float distance = (Vec2{x, y} - light).Length() / m_LightSize;
            // The glow consists of three soft discs of different sizes, one over the other. Each lets some of the background through.
            float transparency = 1;
            for (const float radius : {1.0f, 0.6f, 0.35f})
                transparency *= 1 - m_LightColor.a * 0.5f * strength * std::max(1 - distance / radius, 0.0f);
            // The glow and the background behind it become a single color.
            const float alpha = 1 - transparency + background.a * transparency;
            const float lightShare = alpha > 0 ? (1 - transparency) / alpha : 0;
            colors.push_back(Lerp(background, m_LightColor, lightShare).WithAlpha(alpha));
        }
    }
    canvas.Grid(columns, rows, colors);
}
}
