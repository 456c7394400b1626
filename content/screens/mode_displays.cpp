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

namespace {
SceneObject& AddNotePanel(SceneBuilder& scene, const char* name)
{
    auto& panel = AddBattlePanel(LeftColumn(scene), name, Vec2{400, ContentHeight});
    panel.Get<Area>()->SetFit(Fit::Height);
    panel.Add<ListLayout>(ListLayout::Direction::Down, 3.0f, Margins(16, 10));
    return panel;
}

/// Adds a bold heading and a text below it. Returns both.
std::pair<Ref<Label>, Ref<Label>> AddNote(SceneObject& panel, const char* textName, Color tint = MutedColor)
{
    const auto heading = AddText(panel, "Heading", "", SmallSize);
    heading->m_Style.IsBold = true;
    const auto text = AddText(panel, textName, "", SmallSize, tint);
    return {heading, text};
}
}

Ref<Label> AddMissionText(SceneBuilder& scene, const char* name)
{
    return AddCollapsingText(LeftColumn(scene), name, BodySize, LightColor, TextAlign::Left);
}

void AddSiegeNotes(SceneBuilder& scene, SiegeMission& mode)
{
    auto& panel = AddNotePanel(scene, "Siege");
    std::tie(mode.m_ObjectivesText, mode.m_RemainFloorText) = AddNote(panel, "RemainFloor");
    std::tie(mode.m_ConfiscatedText, mode.m_CollectedText) = AddNote(panel, "Collected");
    std::tie(mode.m_ReinforcementsText, mode.m_ReinforcementsTimeText) = AddNote(panel, "ReinforcementsTime", AccentColor);
}

void AddObjectiveList(SceneBuilder& scene, SearchAndDestroy& mode)
{
    auto& panel = AddNotePanel(scene, "Objectives");
    std::tie(mode.m_ObjectivesText, mode.m_ObjectiveDescriptionText) = AddNote(panel, "List");
}

void AddStealthDisplay(SceneBuilder& scene, StealthModeBase& mode)
{
    mode.m_VisibilityText = AddCollapsingText(TopColumn(scene), "Visibility", 44, LightColor);
    mode.m_DisabledCameraTimeText = AddCollapsingText(TopColumn(scene), "DisabledCameraTime", BodySize, LightColor);
    for (const auto& text : {mode.m_VisibilityText, mode.m_DisabledCameraTimeText})
        text->Object().SetActive(false);
}

void AddHQWarning(SceneBuilder& scene, Extermination& mode)
{
    auto& warning = AddBattlePanel(TopColumn(scene), "Warning", Vec2{520, 60}, Color::Hex(0xa81f1c, 0.95f));
    mode.m_WarningPanel = warning;
    mode.m_WarningMessage = AddText(warning, "Text", "", LabelSize, LightColor, Margins(16, 0), TextAlign::Center);
    warning.SetActive(false);
}

namespace {
constexpr Vec2 TicketPanelSize{200, 70}, FlagSize{26, 32};

/// Adds the panel with the tickets of one side. A side loses tickets when its units die. Without tickets, it has lost the battle.
ArmoredStrike::TicketPanel AddTickets(SceneObject& row, const char* name, Color sideColor, Anchor stripeEdge, TextAlign align)
{
    auto& panel = AddBattlePanel(row, name, TicketPanelSize);
    AddBattlePanel(panel, "Edge", {stripeEdge, {12, 0}, {6, 46}}, sideColor);
    const auto addText = [&](const char* textName, float size, Color color, float top, float height) {
        const auto label = AddText(panel, textName, "", size, color, {Anchor::Top, {0, top}, {TicketPanelSize.x - 56, height}});
        label->m_Style.IsBold = true;
        label->m_Style.Align = align;
        label->m_MinSize = 14;
        return label;
    };
    ArmoredStrike::TicketPanel tickets;
    tickets.NumberAnimator = panel.Add<Animator>("counter");
    tickets.SideText = addText("Side", SmallSize, sideColor, 6, 22);
    tickets.TicketText = addText("Tickets", 34, LightColor, 26, 40);
    return tickets;
}

void AddFlags(SceneObject& row, ArmoredStrike& mode)
{
    const size_t flagCount = mode.m_CapturePointCreators.size();
    auto& panel = AddBattlePanel(row, "ControlStatus", Vec2{static_cast<float>(flagCount) * FlagSize.x + 20, 50});
    panel.Add<ListLayout>(ListLayout::Direction::Across, 0.0f, Margins(10, 9));
    for (size_t i = 0; i < flagCount; ++i)
        mode.m_ControlStatusElements.push_back(AddImage(panel, "Flag", Drawing("icons/control_flag"), AreaPlacement(FlagSize)));
}
}

/// Adds the tickets of both sides, and between them a flag for each capture point.
void AddTicketDisplay(SceneBuilder& scene, ArmoredStrike& mode)
{
    auto& row = AddRow(TopColumn(scene), "Tickets");
    row.Get<Area>()->SetPlacement(Vec2{ContentWidth, TicketPanelSize.y});
    row.Get<Area>()->SetFit(Fit::Width);
    mode.m_AllyPanel = AddTickets(row, "Ally", Color::Hex(0x00c0ff), Anchor::Left, TextAlign::Left);
    AddFlags(row, mode);
    mode.m_EnemyPanel = AddTickets(row, "Enemy", Color::Hex(0xff4a40), Anchor::Right, TextAlign::Right);
}

namespace {
/// Adds the sign at one side of the screen. It shows the distance of a target that is far away on that side.
TargetDisplay::Indicator AddIndicator(SceneObject& parent, const char* name, Anchor side)
{
    constexpr float aboveMiddle = 40;    // of the screen
    auto& panel = AddBattlePanel(parent, name, {side, {24, aboveMiddle}, {160, 84}});
    panel.SetActive(false);
    const auto text = AddText(panel, "Distance", "", BodySize, AccentColor, Fill, TextAlign::Center);
    return {panel, text};
}
}

/// Adds the health bar of the enemy that the players have to kill. While this enemy is far away, a sign at the left or right side of the
/// screen shows the distance.
Ref<TargetDisplay> AddTargetDisplay(SceneBuilder& scene)
{
    auto& screen = scene.Add("TargetDisplay");
    screen.Add<ScreenLayer>();
    const auto display = screen.Add<TargetDisplay>();
    auto& health = AddBattlePanel(TopColumn(scene), "TargetHealth", Vec2{640, 64});
    health.SetActive(false);
    display->m_TargetHealth = health;
    display->m_TargetHealthText = AddText(health, "Name", "", SmallSize, LightColor, {Anchor::AlongTop, {20, 6}, {Stretched, 24}});
    display->m_TargetHealthSlider = AddBar(health, "Bar", BadColor, {Anchor::AlongBottom, {20, 10}, {Stretched, 18}});
    display->m_TargetLeftIndicator = AddIndicator(screen, "TargetLeft", Anchor::Left);
    display->m_TargetRightIndicator = AddIndicator(screen, "TargetRight", Anchor::Right);
    return display;
}
}
