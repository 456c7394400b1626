#include "content/screens/siege_panel.h"

#include "content/screens/style.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/siege/siege_mission.h"

using namespace Style;

void AddSiegePanel(SceneBuilder& scene, Korvane::SiegeMission& mode)
{
    auto& screen = scene.Add("SiegePanel");
    screen.Add<ScreenLayer>();
    auto& ground = AddGround(screen, "Ground", {Hang::TopLeft, {28, 220}, {360, 0}});    // below the abilities
    ground.Get<Area>()->SetFit(Fit::Height);
    ground.Add<ListLayout>(ListLayout::Direction::Down, 3.0f, Margins(16, 10));
    const auto addHeading = [&](const char* name) {
        const auto text = AddText(ground, name, "", SmallSize);
        text->m_Style.IsBold = true;
        return text;
    };
    mode.m_ObjectivesText = addHeading("Objectives");
    mode.m_RemainFloorText = AddText(ground, "RemainFloor", "", SmallSize, Muted);
    mode.m_ConfiscatedText = addHeading("Confiscated");
    mode.m_CollectedText = AddText(ground, "Collected", "", SmallSize, Muted);
    mode.m_ReinforcementsText = addHeading("Reinforcements");
    mode.m_ReinforcementsTimeText = AddText(ground, "ReinforcementsTime", "", SmallSize, Accent);
}
