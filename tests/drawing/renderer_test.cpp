#include "engine/drawing/renderer.h"

#include "engine/drawing/window.h"
#include "engine/text/text_block.h"

#include <gtest/gtest.h>

#include <array>

/// The leak sanitizer calls this function before it looks for leaks. Graphics drivers keep
/// memory until the program ends, so the search is turned off once a driver has been used.
static bool g_HasUsedDriver = false;
extern "C" int __lsan_is_turned_off() { return g_HasUsedDriver; }

namespace {
constexpr Color Red = Color::Hex(0x800000), Green = Color::Hex(0x00c000), White{};

/// A window whose pixels are 10 screen units wide and high. Each test runs with OpenGL and with the renderer that needs no graphics card.
class RendererTest : public testing::TestWithParam<bool> {
protected:
    RendererTest()
    {
        g_HasUsedDriver = true;
        Window::Open("Test", {192, 108});
    }
    ~RendererTest() override
    {
        m_Renderer.reset();
        Window::Close();
    }

    void Draw(const PostEffects& effects = {})
    {
        if (!m_Renderer)
            m_Renderer = std::make_unique<Renderer>(GetParam());
        m_Renderer->Draw(m_World, m_Interface, effects);
        m_Pixels = m_Renderer->ReadPixels();
    }
    /// Returns red, green and blue of the pixel at a position in screen units.
    std::array<int, 3> At(int x, int y) const
    {
        const auto pixel = m_Pixels.begin() + (y / 10 * 192 + x / 10) * 4;
        return {pixel[0], pixel[1], pixel[2]};
    }

    std::unique_ptr<Renderer> m_Renderer;
    Canvas m_World, m_Interface;
    std::vector<uint8_t> m_Pixels;
};
using Rgb = std::array<int, 3>;
}

INSTANTIATE_TEST_SUITE_P(OpenGl, RendererTest, testing::Values(true));
INSTANTIATE_TEST_SUITE_P(Processor, RendererTest, testing::Values(false));

TEST_P(RendererTest, LaterThingsCoverMixGlowAndAreCut)
{
    m_World.Begin(0.1f);
    m_World.Box({{100, 100}, {900, 900}}, 0, Red);
    m_World.Box({{200, 200}, {400, 400}}, 0, Green);
    m_World.Box({{500, 200}, {700, 400}}, 0, Green.WithAlpha(0.5f));
    m_World.SetGlowing(true);
    m_World.Box({{200, 500}, {400, 700}}, 0, Green);
    m_World.SetGlowing(false);
    m_World.SetHaze(White, 0.5f);
    m_World.Box({{500, 500}, {700, 700}}, 0, Red);
    m_Interface.Begin(0.1f);
    m_Interface.PushClip({{1000, 0}, {1500, 500}});
    m_Interface.PushClip({{1200, 0}, {1900, 1000}});
    m_Interface.Box({{0, 0}, {1920, 1080}}, 0, White);
    m_Interface.PopClip();
    m_Interface.PopClip();
    Draw();
    struct Case {
        const char* What;
        int x, y;
        Rgb Color;
    };
    for (const auto& [what, x, y, color] :
         {Case{"nothing", 50, 50, {0, 0, 0}}, Case{"plain", 150, 150, {128, 0, 0}}, Case{"covered", 300, 300, {0, 192, 0}},
          Case{"mixed", 600, 300, {64, 96, 0}}, Case{"added", 300, 600, {128, 192, 0}}, Case{"hazy", 600, 600, {192, 128, 128}},
          Case{"inside both clips", 1400, 300, {255, 255, 255}}, Case{"outside the inner clip", 1100, 300, {0, 0, 0}},
          Case{"outside the outer clip", 1400, 700, {0, 0, 0}}}) {
        for (size_t part = 0; part < 3; ++part)
            EXPECT_NEAR(At(x, y)[part], color[part], 1) << what;
    }
}

TEST_P(RendererTest, EffectsChangeTheWorldButNeitherEvenSurfacesNorTheInterface)
{
    m_World.Begin(0.1f);
    m_World.Box({{0, 0}, {960, 1080}}, 0, Red);
    m_World.Box({{960, 0}, {1920, 1080}}, 0, White);
    m_Interface.Begin(0.1f);
    m_Interface.Box({{300, 0}, {310, 1080}}, 0, Green);    // one pixel wide
    struct Case {
        const char* What;
        PostEffects Effects;
        bool ReachesOver;    // whether the effect lets the white half shine into the red one
    };
    for (const auto& [what, effects, reachesOver] :
         {Case{"none", {.AntiAliasing = false}, false}, Case{"anti-aliasing", {}, false}, Case{"bloom", {.BloomRounds = 2}, true},
          Case{"shade", {.OcclusionSamples = 8}, false}, Case{"small", {.DownScale = 3, .SmoothScaling = false}, false}}) {
        Draw(effects);
        EXPECT_EQ(At(100, 500), (Rgb{128, 0, 0})) << what;
        EXPECT_EQ(At(290, 500), (Rgb{128, 0, 0})) << what;
        EXPECT_EQ(At(300, 500), (Rgb{0, 192, 0})) << what;
        EXPECT_EQ(At(940, 500) != (Rgb{128, 0, 0}), reachesOver) << what;
    }
}

/// Compares lines, rings, letters, light and gradients at positions between the pixels.
TEST(PainterTest, DrawsWhatOpenGlDraws)
{
    g_HasUsedDriver = true;
    Window::Open("Test", {480, 270});
    Canvas world, interface;
    world.Begin(0.25f);
    world.Grid(std::array{0.0f, 701.3f, 1920.0f}, std::array{0.0f, 433.1f, 1080.0f},
               // A field whose corners have one color must stay even beside gradients.
               std::array{White, White, Red, White, White, White, Green, White, White});
    world.Gradient({{960, 0}, {1920, 1080}}, Red, Green);
    world.Disc({700, 500}, 400, White.WithAlpha(0.6f), White.WithAlpha(0));
    for (int i = 0; i < 40; ++i) {
        const float at = static_cast<float>(i) * 47.3f;
        world.Line({at, 100.7f}, {1900 - at, 933.1f}, 3 + static_cast<float>(i), i % 2 ? Green : Red.WithAlpha(0.5f));
        world.Ring({at, 600}, 31.7f, 9, White);
        world.Streak({at, 300}, {at + 200, 340}, 14, White);
    }
    interface.Begin(0.25f);
    interface.Box({{1000.3f, 200.6f}, {1700.9f, 500.1f}}, 40, Color::Hex(0x18212b, 0.9f));
    TextStyle style;
    style.Size = 60;
    TextBlock("Korvane 1234567890", style).Draw(interface, {1050, 300});
    std::vector<uint8_t> pictures[2];
    for (const bool usesCard : {false, true}) {
        Renderer renderer(usesCard);
        renderer.Draw(world, interface, {});
        pictures[usesCard] = renderer.ReadPixels();
    }
    Window::Close();
    double sum = 0;
    int far = 0;
    for (size_t i = 0; i < pictures[0].size(); ++i) {
        const int difference = std::abs(pictures[0][i] - pictures[1][i]);
        sum += difference;
        far += difference > 64;    // more than one of the four samples of a pixel
    }
    EXPECT_LT(sum / static_cast<double>(pictures[0].size()), 0.8);
    EXPECT_LT(far, 60);
}
