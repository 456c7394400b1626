#include "content/screens/siege_panel.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/siege/siege_mission.h"

using namespace Style;

void AddSiegePanel(SceneBuilder& scene, Korvane::SiegeMission& mode)
{
    constexpr float line = 25, left = 16, width = 328, gap = 8;
    auto& screen = scene.Add("SiegePanel");
    screen.Add<ScreenLayer>();
    auto& ground =
        AddGround(screen, "Ground", {Hang::TopLeft, {28, 220}, {width + 2 * left, 9 * line + 4 * gap}});    // below the abilities
    float top = gap;
    const auto add = [&](const char* name, int lines, Color tint) {
        const float height = line * static_cast<float>(lines);
        const auto text = AddText(ground, name, "", SmallSize, tint, {Hang::TopLeft, {left, top}, {width, height}});
        text->m_StartsAtTop = true;
        top += height;
        return text;
    };
    const auto addHeading = [&](const char* name) {
        const auto text = add(name, 1, Light);
        text->m_Style.IsBold = true;
        return text;
    };
    mode.m_ObjectivesText = addHeading("Objectives");
    mode.m_RemainFloorText = add("RemainFloor", 1, Muted);
    top += gap;
    mode.m_ConfiscatedText = addHeading("Confiscated");
    mode.m_CollectedText = add("Collected", 2, Muted);
    top += gap;
    mode.m_ReinforcementsText = addHeading("Reinforcements");
    mode.m_ReinforcementsTimeText = add("ReinforcementsTime", 3, Accent);
}
