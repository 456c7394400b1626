#include "content/screens/slot_machine.h"

#include "content/screens/style.h"
#include "engine/interface/screen_layer.h"
#include "game/modes/mess/slot_machine.h"

namespace Korvane {
using namespace Style;

/// Adds the hidden panel that shows the players, like a slot machine, which enemies and rules the next wave has.
Ref<SlotMachine> AddSlotMachine(SceneBuilder& scene)
{
    auto& screen = scene.Add("SlotMachine");
    screen.Add<ScreenLayer>();
    const auto machine = screen.Add<SlotMachine>();
    auto& panel = AddPanel(screen, "Panel", {Anchor::Top, {0, 120}, {840, ContentHeight}});
    machine->m_Panel = panel;
    machine->m_RollingText = AddText(panel, "Rolling", "", LabelSize, LightColor, TextAlign::Center);
    auto& reels = AddRow(panel, "Reels", 232);
    for (auto& reel : machine->m_Reels) {
        auto& reelArea = AddArea(reels, "Reel", Fill);
        reelArea.Add<Image>(PictureColor, CornerRadius);
        reel.Icon = AddImage(reelArea, "Icon", Drawing(), Margins(36, 20, 36, 72));
        reel.Text = AddText(reelArea, "Name", "", 24, AccentColor, {Anchor::AlongBottom, {12, 16}, {Stretched, 40}}, TextAlign::Center);
        reel.Text->m_MinSize = 18;
    }
    panel.SetActive(false);
    return machine;
}
}
