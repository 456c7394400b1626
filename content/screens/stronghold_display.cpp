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
constexpr float BaseWidth = 160, IconSize = 36;

/// Adds a row with the state of each base, from the headquarters at the left to the base next to the enemy.
void AddBaseRow(SceneObject& parent, Stronghold& mode)
{
    const auto baseCount = static_cast<float>(mode.m_BaseGroups.size());
    auto& panel = AddBattlePanel(parent, "Bases", Vec2{BaseWidth * baseCount, 76});
    float x = -BaseWidth * (baseCount - 1) / 2;    // from the middle of the panel to the middle of the first base
    for (auto& group : mode.m_BaseGroups) {
        const bool isHQ = &group == &mode.m_BaseGroups.front();
        auto& base = AddArea(panel, "Base", {Anchor::Middle, {x, 0}, {BaseWidth, 76}});
        const AreaPlacement top{Anchor::Top, {0, 6}, {IconSize, IconSize}};
        group.BaseIcon = AddImage(base, "Icon", Drawing(isHQ ? "controls/home" : "controls/flag"), top);
        if (!isHQ)
            group.BaseLock = AddImage(base, "Lock", Drawing("controls/lock"), top, MutedColor);
        group.BaseText = AddText(base, "Status", "", SmallSize, MutedColor, {Anchor::Bottom, {0, 6}, {BaseWidth, 26}}, TextAlign::Center);
        x += BaseWidth;
    }
}

StrongholdCommandPanel::Row AddCommand(SceneObject& list, StrongholdCommand command)
{
    const auto offer = Offers::AddOffer(list, EnumName(command));
    offer.Title->SetTint(GoodColor);
    // Replaces the button while the player can't buy the command, for example at the highest level of an upgrade.
    const auto unavailableText = AddText(*offer.Header, "MaxUpgrade", "", SmallSize, MutedColor, Offers::BuyButtonSize, TextAlign::Center);
    return {offer.Picture, offer.Title, offer.Description, unavailableText, offer.BuyButton};
}

/// Adds the panel in which the player buys units and upgrades, and the button that opens it.
void AddCommandPanel(SceneObject& parent)
{
    const auto panel = parent.Add<StrongholdCommandPanel>();
    panel->m_OpenCommandPanelButton = AddButton(parent, "OpenCommandPanelButton", "", Look::Plain, {Anchor::TopLeft, {380, 28}, {244, 64}});
    constexpr Vec2 overLowerEdge{0, -14};
    AddKeyCap(panel->m_OpenCommandPanelButton->Object(), Key::Tab, Anchor::Bottom, overLowerEdge);
    parent.Add<KeyMap>()->MapPress(Key::Tab, panel->m_OpenCommandPanelButton->Object());
    auto& box = Offers::AddShopPanel(parent, "CommandPanel");
    panel->m_CommandPanel = box;
    auto& header = AddRow(box, "Head", 48);
    panel->m_CommandPanelTitleText = AddText(header, "Title", "", LabelSize, LightColor, Fill);
    panel->m_CommandPanelTitleText->m_MinSize = SmallSize;
    panel->m_CommandPanelResourcesText = AddText(header, "Resources", "", BodySize, MutedColor, Fill);
    panel->m_CloseCommandPanelButton = AddButton(header, "CloseButton", "×", Look::Quiet, Vec2{48, 48});
    auto& tabs = AddRow(box, "Tabs", 52);
    panel->m_CommandPanelProductionButton = AddButton(tabs, "ProductionButton", "");
    panel->m_CommandPanelUpgradesButton = AddButton(tabs, "UpgradesButton", "");
    auto& list = Offers::AddShopList(box, "Commands");
    panel->m_CommandPanelItemContainer = list;
    panel->m_AddRow = [&list](StrongholdCommand command) { return AddCommand(list, command); };
    panel->m_SetHighlighted = SetHighlighted;    // marks the button of the open tab
    panel->m_ShowAffordable = Offers::ShowAffordable;
}
}

/// Adds what only the mode `Stronghold` shows: the wave, the resources, the state of the bases, warnings, and the panel for commands.
void AddStrongholdDisplay(SceneBuilder& scene, Stronghold& mode)
{
    auto& commandLayer = scene.Add("StrongholdDisplay");
    commandLayer.Add<ScreenLayer>();
    std::tie(mode.m_WaveText, mode.m_ResourcesText) = AddDefenseCounters(scene);
    AddBaseRow(TopColumn(scene), mode);
    mode.m_WarningMessage = AddCollapsingText(TopColumn(scene), "Warning", LabelSize, BadColor);
    AddCommandPanel(commandLayer);
    AddErrorLine(scene);
}
}
