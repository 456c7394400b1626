#include "content/screens/capture_display.h"

#include "content/screens/style.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/motion/animator.h"
#include "game/modes/capture/armored_strike.h"
#include "game/modes/capture/extermination.h"

using namespace Korvane;
using namespace Style;

namespace {
constexpr float BelowObjective = 102;
constexpr Vec2 TicketSize{200, 70}, FlagSize{26, 32};
constexpr float TicketPlace = 220;    // from the middle

ArmoredStrike::TicketPanel AddTickets(SceneObject& on, const char* name, float place, Color tint, Hang edge, TextAlign align)
{
    auto& panel = AddGround(on, name, {Hang::Top, {place, BelowObjective}, TicketSize});
    AddGround(panel, "Edge", {edge, {12, 0}, {6, 46}}, tint);
    const auto add = [&](const char* text, float size, Color color, float below, float height) {
        const auto label = AddText(panel, text, "", size, color, {Hang::Top, {0, below}, {TicketSize.x - 56, height}});
        label->m_Style.IsBold = true;
        label->m_Style.Align = align;
        label->m_SmallestSize = 14;
        return label;
    };
    ArmoredStrike::TicketPanel tickets;
    tickets.Container = panel.Add<Animator>("counter");
    tickets.SideText = add("Side", SmallSize, tint, 6, 22);
    tickets.TicketText = add("Tickets", 34, Light, 26, 40);
    return tickets;
}
}

void AddTicketDisplay(SceneBuilder& scene, ArmoredStrike& mode)
{
    auto& screen = scene.Add("Tickets");
    screen.Add<ScreenLayer>();
    mode.m_AllyPanel = AddTickets(screen, "Ally", -TicketPlace, Color::Hex(0x00c0ff), Hang::Left, TextAlign::Left);
    mode.m_EnemyPanel = AddTickets(screen, "Enemy", TicketPlace, Color::Hex(0xff4a40), Hang::Right, TextAlign::Right);

    const auto flags = static_cast<float>(mode.m_CapturePointCreators.size());
    auto& status = AddGround(screen, "ControlStatus", {Hang::Top, {0, BelowObjective + 10}, {flags * FlagSize.x + 20, 50}});
    status.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(10, 9));
    for (size_t i = 0; i < mode.m_CapturePointCreators.size(); ++i)
        mode.m_ControlStatusElements.push_back(AddImage(status, "Flag", Drawing("icons/control_flag"), Spot(FlagSize)));
}

void AddHQWarning(SceneBuilder& scene, Extermination& mode)
{
    auto& screen = scene.Add("HQWarning");
    screen.Add<ScreenLayer>();
    auto& warning = AddGround(screen, "Warning", {Hang::Top, {0, 146}, {520, 60}}, Color::Hex(0xa81f1c, 0.95f));
    mode.m_WarningPanel = warning;
    mode.m_WarningMessage = AddText(warning, "Text", "", LabelSize, Light, Margins(16, 0));
    mode.m_WarningMessage->m_Style.Align = TextAlign::Center;
    warning.SetActive(false);
}
