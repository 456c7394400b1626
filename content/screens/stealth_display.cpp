#include "content/screens/stealth_display.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/stealth/search_and_destroy.h"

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
    // Below all that the battle itself announces.
    mode.m_VisibilityText = add("Visibility", 44, 296);
    mode.m_DisabledCameraTimeText = add("DisabledCameraTime", BodySize, 352);
}

void AddObjectiveList(SceneBuilder& scene, Korvane::SearchAndDestroy& mode)
{
    auto& screen = scene.Add("ObjectiveList");
    screen.Add<ScreenLayer>();
    auto& ground = AddGround(screen, "Ground", {Hang::TopLeft, {28, 220}, {440, 140}});    // below the abilities
    mode.m_ObjectivesText = AddText(ground, "Heading", "", SmallSize, Light, {Hang::TopLeft, {16, 8}, {408, 32}});
    mode.m_ObjectivesText->m_Style.IsBold = true;
    mode.m_ObjectiveDescriptionText = AddText(ground, "List", "", SmallSize, Muted, {Hang::TopLeft, {16, 42}, {408, 90}});
}
