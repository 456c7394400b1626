#include "content/screens/stealth_display.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/stealth/stealth_mode_base.h"

using namespace Style;

void AddStealthDisplay(SceneBuilder& scene, Korvane::StealthModeBase& mode)
{
    auto& screen = scene.Add("StealthDisplay");
    screen.Add<ScreenLayer>();
    const auto add = [&](const char* name, float size, float below) {
        const auto text = AddText(screen, name, "", size, Light, {Hang::Top, {0, below}, {640, 56}});
        text->m_Style.Align = TextAlign::Center;
        text->m_Style.IsBold = true;
        text->Object().SetActive(false);
        return text;
    };
    mode.m_VisibilityText = add("Visibility", 44, 104);
    mode.m_DisabledCameraTimeText = add("DisabledCameraTime", BodySize, 164);
}
