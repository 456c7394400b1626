// What the player sees between two scenes: a picture of where he goes, or the city at night.

#include "content/places/places.h"
#include "content/scenes/managers.h"
#include "content/screens/style.h"
#include "engine/drawing/camera.h"
#include "engine/interface/screen_layer.h"
#include "game/frame/scene_loader.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float Width = 40, Height = 11.25f;    // units of the city
constexpr float Side = 96;                      // from the screen's edges

const SceneContent Loading("Loading", [](SceneBuilder& scene) {
    AddManagers(scene);
    auto& camera = scene.Add("Camera");
    camera.SetLocalPosition({Width / 2, Height * 0.1f});
    camera.Add<Camera>(Height);
    Places::Add(scene, "night", Width);

    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    const auto loader = screen.Add<SceneLoader>();
    loader->m_Picture = AddImage(screen, "Picture", {}, Spot());
    auto& shade = AddArea(screen, "Shade", {Hang::AlongBottom, {}, {0, 336}});
    shade.Add<Image>(Ink.WithAlpha(0.9f));
    const auto line = [&](const char* name, float height, float size, Color tint, float room) {
        return AddText(shade, name, "", size, tint, {Hang::AlongBottom, {Side, height}, {0, room}});
    };
    loader->m_EnteringText = line("Entering", 272, BodySize, Muted, 32);
    loader->m_GameModeText = line("GameMode", 192, 56, Light, 76);
    loader->m_GameModeText->m_SmallestSize = TitleSize;
    constexpr float beforeToast = 570;    // which tells how the last match ended
    loader->m_TipText = AddText(shade, "Tip", "", 24, Muted, {Hang::BottomLeft, {Side, 92}, {beforeToast, 92}});
    loader->m_LoadingSlider = AddBar(shade, "Progress", Accent, {Hang::AlongBottom, {Side, 64}, {0, 8}});
});
}
}
