#include "content/screens/shooting_range.h"

#include "content/screens/battle_display.h"
#include "content/screens/style.h"
#include "engine/core/enum_name.h"
#include "engine/interface/key_navigation.h"
#include "engine/interface/list_layout.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/range/shooting_range.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr Vec2 MeasurementsSize{420, 330};
constexpr float ChoiceHeight = 72;

/// Adds the panel that lists the damage of the player's hits. Its buttons reset this list, refill the ammo, and open the setup.
void AddMeasurements(SceneObject& column, ShootingRange& range)
{
    auto& panel = AddArea(column, "Measurements", MeasurementsSize);
    panel.Add<Image>(PanelColor.WithAlpha(0.85f), CornerRadius);
    range.m_PerformanceText = AddText(panel, "Performance", "", BodySize, LightColor, {Anchor::AlongTop, {16, 10}, {Stretched, 32}});
    auto& history = AddList(panel, "DamageHistory", Margins(16, 48, 8, 72));
    history.Get<ListLayout>()->m_Gap = 4;
    range.m_DamageHistoryScrollRect = ScrollViewOf(history);
    range.m_CreateHistoryLine = [&history](const std::string& line) -> Ref<SceneObject> {
        return AddText(history, "Hit", line, SmallSize, MutedColor)->Object();
    };
    auto& buttons = AddArea(panel, "Buttons", {Anchor::AlongBottom, {12, 12}, {Stretched, 48}});
    buttons.Add<ListLayout>(ListLayout::Direction::Across, 8.0f);
    buttons.Add<KeyNavigation>();
    const auto addButton = [&](const char* name) {
        const auto button = AddButton(buttons, name, "", Look::Plain, FullWidth(48));
        button->Caption()->m_Style.Size = SmallSize;
        return button;
    };
    range.m_ResetMeasurementsButton = addButton("ResetMeasurementsButton");
    range.m_AmmoSupplyButton = addButton("AmmoSupplyButton");
    range.m_OpenSetupButton = addButton("OpenSetupButton");
}

/// Adds the panel in which the player sets up the range. It has two pages: the target, and the environment.
void AddSetup(SceneObject& parent, ShootingRange& range)
{
    auto& box = AddPanel(parent, "Setup", {Anchor::Middle, {}, {760, ContentHeight}});
    box.Add<KeyNavigation>();
    range.m_SetupUI = box;
    auto& tabs = AddRow(box, "Tabs");
    range.m_SetTargetButton = AddButton(tabs, "SetTargetButton", "");
    range.m_SetEnvironmentButton = AddButton(tabs, "SetEnvironmentButton", "");
    auto& targets = AddColumn(box, "Targets", FullWidth());
    range.m_TargetContainer = targets;
    for (const auto type : {TargetType::PracticeTarget, TargetType::Humanoid, TargetType::Obstacle, TargetType::Vehicle}) {
        auto& row = AddRow(targets, EnumName(type), ChoiceHeight);
        const auto name = AddText(row, "Name", "", BodySize, LightColor, Fill);
        range.m_TargetChoices[type] = {name, AddButton(row, EnumName(type) + "Button", "", Look::Plain, Vec2{200, 60})};
    }
    auto& environment = AddColumn(box, "Environment", FullWidth());
    range.m_EnvironmentContainer = environment;
    range.m_DifficultySelector = AddSelector(environment, "DifficultySelector", "");
    range.m_SetupExitButton = AddButton(box, "SetupExitButton", "", Look::Primary);
}
}

void AddShootingRangeDisplay(SceneBuilder& scene, ShootingRange& range)
{
    auto& screen = scene.Add("ShootingRangeDisplay");
    screen.Add<ScreenLayer>();
    AddMeasurements(LeftColumn(scene), range);
    AddSetup(screen, range);
}
}
