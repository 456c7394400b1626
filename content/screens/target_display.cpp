#include "content/screens/target_display.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/framework/target_display.h"

using namespace Korvane;
using namespace Style;

namespace {
SceneObject& AddGround(SceneObject& on, const char* name, Spot spot)
{
    auto& ground = on.AddChild(name);
    ground.Add<Area>(spot);
    ground.Add<Image>(Panel.WithAlpha(0.85f), Corner);
    ground.SetActive(false);
    return ground;
}

TargetDisplay::Indicator AddIndicator(SceneObject& on, const char* name, Hang side)
{
    auto& ground = AddGround(on, name, {side, {24, 40}, {160, 84}});
    const auto text = AddText(ground, "Distance", "", BodySize, Accent, Spot());
    text->m_Style.Align = TextAlign::Center;
    return {ground, text};
}
}

Ref<TargetDisplay> AddTargetDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("TargetDisplay");
    screen.Add<ScreenLayer>();
    const auto display = screen.Add<TargetDisplay>();
    auto& health = AddGround(screen, "TargetHealth", {Hang::Top, {0, 100}, {640, 64}});    // below what is to be done
    display->m_TargetHealth = health;
    display->m_TargetHealthText = AddText(health, "Name", "", SmallSize, Light, {Hang::AlongTop, {20, 6}, {0, 24}});
    display->m_TargetHealthSlider = AddBar(health, "Bar", Bad, {Hang::AlongBottom, {20, 10}, {0, 18}});
    display->m_TargetLeftIndicator = AddIndicator(screen, "TargetLeft", Hang::Left);
    display->m_TargetRightIndicator = AddIndicator(screen, "TargetRight", Hang::Right);
    return display;
}
