#include "content/screens/stronghold_display.h"

#include "content/screens/battle_display.h"
#include "content/screens/defense_display.h"
#include "content/screens/offers.h"
#include "content/screens/style.h"
#include "engine/interface/key_map.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/stronghold/command_panel.h"
#include "game/modes/stronghold/stronghold.h"

namespace Korvane {
using namespace Style;

namespace {
constexpr float BaseGap = 160, IconSize = 36;

/// From the HQ on the left to the base that is closest to the enemy.
void AddBaseLine(SceneObject& on, Stronghold& mode)
{
    const auto bases = static_cast<float>(mode.m_BaseGroups.size());
    auto& ground = AddGround(on, "Bases", Vec2{BaseGap * bases, 76});
    float x = -BaseGap * (bases - 1) / 2;
    for (auto& group : mode.m_BaseGroups) {
        const bool isHQ = &group == &mode.m_BaseGroups.front();
        auto& place = AddArea(ground, "Base", {Hang::Middle, {x, 0}, {BaseGap, 76}});
        const Spot top{Hang::Top, {0, 6}, {IconSize, IconSize}};
        group.BaseIcon = AddImage(place, "Icon", Drawing(isHQ ? "controls/home" : "controls/flag"), top);
        if (!isHQ)
            group.BaseLock = AddImage(place, "Lock", Drawing("controls/lock"), top, Muted);
        group.BaseText = AddText(place, "Status", "", SmallSize, Muted, {Hang::Bottom, {0, 6}, {BaseGap, 26}}, TextAlign::Center);
        x += BaseGap;
    }
}

StrongholdCommandPanel::Row AddRow(SceneObject& list, StrongholdCommand command)
{
    const auto row = Offers::AddRow(list, EnumName(command));
    row.Title->SetTint(Good);
    const auto done = AddText(*row.Head, "MaxUpgrade", "", SmallSize, Muted, Offers::BuySize, TextAlign::Center);
    return {row.Picture, row.Title, row.Description, done, row.Buy};
}

void AddCommandPanel(SceneObject& on)
{
    const auto panel = on.Add<StrongholdCommandPanel>();
    panel->m_OpenCommandPanelButton = AddButton(on, "OpenCommandPanelButton", "", Look::Plain, {Hang::TopLeft, {380, 28}, {244, 64}});
    AddKeyCap(panel->m_OpenCommandPanelButton->Object(), Key::Tab, Hang::Bottom, {0, -14});
    on.Add<KeyMap>()->Press(Key::Tab, panel->m_OpenCommandPanelButton->Object());
    auto& box = Offers::AddPanel(on, "CommandPanel");
    panel->m_CommandPanel = box;
    auto& head = Style::AddRow(box, "Head", 48);
    panel->m_CommandPanelTitleText = AddText(head, "Title", "", LabelSize, Light, Spot());
    panel->m_CommandPanelTitleText->m_SmallestSize = SmallSize;
    panel->m_CommandPanelResourcesText = AddText(head, "Resources", "", BodySize, Muted, Spot());
    panel->m_CloseCommandPanelButton = AddButton(head, "CloseButton", "X", Look::Quiet, Vec2{48, 48});
    auto& tabs = Style::AddRow(box, "Tabs", 52);
    panel->m_CommandPanelProductionButton = AddButton(tabs, "ProductionButton", "");
    panel->m_CommandPanelUpgradesButton = AddButton(tabs, "UpgradesButton", "");
    auto& list = Offers::AddList(box, "Commands");
    panel->m_CommandPanelItemContainer = list;
    panel->m_AddRow = [&list](StrongholdCommand command) { return AddRow(list, command); };
    panel->m_ShowSelected = Select;
    panel->m_ShowAffordable = Offers::ShowAffordable;
}
}

void AddStrongholdDisplay(SceneBuilder& scene, Stronghold& mode)
{
    auto& screen = scene.Add("StrongholdDisplay");
    screen.Add<ScreenLayer>();
    std::tie(mode.m_WaveText, mode.m_ResourcesText) = AddDefenseCounters(scene);
    AddBaseLine(TopColumn(scene), mode);
    mode.m_WarningMessage = AddLine(TopColumn(scene), "Warning", LabelSize, Bad);
    AddCommandPanel(screen);
    AddErrorLine(scene);
}
}
