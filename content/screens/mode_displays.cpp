#include "content/screens/mode_displays.h"

#include "content/screens/battle_display.h"
#include "content/screens/style.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "engine/motion/animator.h"
#include "game/modes/capture/armored_strike.h"
#include "game/modes/capture/extermination.h"
#include "game/modes/framework/target_display.h"
#include "game/modes/siege/siege_mission.h"
#include "game/modes/stealth/search_and_destroy.h"

namespace Korvane {
using namespace Style;

// Notes on the left.

namespace {
SceneObject& AddNotes(SceneBuilder& scene, const char* name)
{
    auto& notes = AddGround(LeftColumn(scene), name, Vec2{400, 0});
    notes.Get<Area>()->SetFit(Fit::Height);
    notes.Add<ListLayout>(ListLayout::Direction::Down, 3.0f, Margins(16, 10));
    return notes;
}

/// A heading, and what stands below it.
std::pair<Ref<Label>, Ref<Label>> AddNote(SceneObject& notes, const char* name, Color tint = Muted)
{
    const auto heading = AddText(notes, "Heading", "", SmallSize);
    heading->m_Style.IsBold = true;
    return {heading, AddText(notes, name, "", SmallSize, tint)};
}
}

Ref<Label> AddMissionText(SceneBuilder& scene, const char* name)
{
    return AddLine(LeftColumn(scene), name, BodySize, Light, TextAlign::Left);
}

void AddSiegeNotes(SceneBuilder& scene, SiegeMission& mode)
{
    auto& notes = AddNotes(scene, "Siege");
    std::tie(mode.m_ObjectivesText, mode.m_RemainFloorText) = AddNote(notes, "RemainFloor");
    std::tie(mode.m_ConfiscatedText, mode.m_CollectedText) = AddNote(notes, "Collected");
    std::tie(mode.m_ReinforcementsText, mode.m_ReinforcementsTimeText) = AddNote(notes, "ReinforcementsTime", Accent);
}

void AddObjectiveList(SceneBuilder& scene, SearchAndDestroy& mode)
{
    std::tie(mode.m_ObjectivesText, mode.m_ObjectiveDescriptionText) = AddNote(AddNotes(scene, "Objectives"), "List");
}

// Below the objective.

void AddStealthDisplay(SceneBuilder& scene, StealthModeBase& mode)
{
    mode.m_VisibilityText = AddLine(TopColumn(scene), "Visibility", 44, Light);
    mode.m_DisabledCameraTimeText = AddLine(TopColumn(scene), "DisabledCameraTime", BodySize, Light);
    for (const auto& text : {mode.m_VisibilityText, mode.m_DisabledCameraTimeText})
        text->Object().SetActive(false);
}

void AddHQWarning(SceneBuilder& scene, Extermination& mode)
{
    auto& warning = AddGround(TopColumn(scene), "Warning", Vec2{520, 60}, Color::Hex(0xa81f1c, 0.95f));
    mode.m_WarningPanel = warning;
    mode.m_WarningMessage = AddText(warning, "Text", "", LabelSize, Light, Margins(16, 0), TextAlign::Center);
    warning.SetActive(false);
}

namespace {
constexpr Vec2 TicketSize{200, 70}, FlagSize{26, 32};

ArmoredStrike::TicketPanel AddTickets(SceneObject& row, const char* name, Color tint, Hang edge, TextAlign align)
{
    auto& panel = AddGround(row, name, TicketSize);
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

void AddFlags(SceneObject& row, ArmoredStrike& mode)
{
    const auto flags = static_cast<float>(mode.m_CapturePointCreators.size());
    auto& status = AddGround(row, "ControlStatus", Vec2{flags * FlagSize.x + 20, 50});
    status.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(10, 9));
    for (size_t i = 0; i < mode.m_CapturePointCreators.size(); ++i)
        mode.m_ControlStatusElements.push_back(AddImage(status, "Flag", Drawing("icons/control_flag"), Spot(FlagSize)));
}
}

void AddTicketDisplay(SceneBuilder& scene, ArmoredStrike& mode)
{
    auto& row = AddRow(TopColumn(scene), "Tickets");
    row.Get<Area>()->SetSpot(Vec2{0, TicketSize.y});
    row.Get<Area>()->SetFit(Fit::Width);
    mode.m_AllyPanel = AddTickets(row, "Ally", Color::Hex(0x00c0ff), Hang::Left, TextAlign::Left);
    AddFlags(row, mode);
    mode.m_EnemyPanel = AddTickets(row, "Enemy", Color::Hex(0xff4a40), Hang::Right, TextAlign::Right);
}

namespace {
TargetDisplay::Indicator AddIndicator(SceneObject& on, const char* name, Hang side)
{
    auto& ground = AddGround(on, name, {side, {24, 40}, {160, 84}});
    ground.SetActive(false);
    const auto text = AddText(ground, "Distance", "", BodySize, Accent, Spot(), TextAlign::Center);
    return {ground, text};
}
}

Ref<TargetDisplay> AddTargetDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("TargetDisplay");
    screen.Add<ScreenLayer>();
    const auto display = screen.Add<TargetDisplay>();
    auto& health = AddGround(TopColumn(scene), "TargetHealth", Vec2{640, 64});
    health.SetActive(false);
    display->m_TargetHealth = health;
    display->m_TargetHealthText = AddText(health, "Name", "", SmallSize, Light, {Hang::AlongTop, {20, 6}, {0, 24}});
    display->m_TargetHealthSlider = AddBar(health, "Bar", Bad, {Hang::AlongBottom, {20, 10}, {0, 18}});
    display->m_TargetLeftIndicator = AddIndicator(screen, "TargetLeft", Hang::Left);
    display->m_TargetRightIndicator = AddIndicator(screen, "TargetRight", Hang::Right);
    return display;
}
}
