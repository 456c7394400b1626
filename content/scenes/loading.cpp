// The scene that is shown while another one is loading. It shows a picture of the next place or, without one, a city at night.

#include "content/places/places.h"
#include "content/scenes/managers.h"
#include "content/screens/style.h"
#include "engine/drawing/camera.h"
#include "engine/interface/screen_layer.h"
#include "game/frame/scene_loader.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float CityWidth = 40, ViewHeight = 11.25f;    // units of the world
constexpr float SideMargin = 96;                        // units of the interface

const SceneContent LoadingScene("Loading", [](SceneBuilder& scene) {
    AddManagers(scene);
    auto& camera = scene.Add("Camera");
    camera.SetLocalPosition({CityWidth / 2, ViewHeight * 0.1f});
    camera.Add<Camera>(ViewHeight);
    Places::Add(scene, "night", CityWidth);

    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    const auto loader = screen.Add<SceneLoader>();
    loader->m_Picture = AddImage(screen, "Picture", {}, Fill);
    auto& shade = AddArea(screen, "Shade", {Anchor::AlongBottom, {}, {0, 336}});
    shade.Add<Image>(DarkColor.WithAlpha(0.9f));
    const auto addLine = [&](const char* name, float bottomMargin, float textSize, Color tint, float height) {
        return AddText(shade, name, "", textSize, tint, {Anchor::AlongBottom, {SideMargin, bottomMargin}, {0, height}});
    };
    loader->m_EnteringText = addLine("Entering", 272, BodySize, MutedColor, 32);
    loader->m_GameModeText = addLine("GameMode", 192, 56, LightColor, 76);
    loader->m_GameModeText->m_MinSize = TitleSize;
    constexpr float TipWidth = 570;    // leaves space for a toast in the middle, for example about the last match
    loader->m_TipText = AddText(shade, "Tip", "", 24, MutedColor, {Anchor::BottomLeft, {SideMargin, 92}, {TipWidth, 92}});
    loader->m_LoadingSlider = AddBar(shade, "Progress", AccentColor, {Anchor::AlongBottom, {SideMargin, 64}, {0, 8}});
});
}
}
