#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/equipment.h"

class Button;
class Image;
class Label;

namespace Korvane::View {
/// One item, larger: what it does, and whether the player takes or buys it.
class EquipmentConfirmPanel : public Component {
public:
    // Set by the screen.
    Ref<SceneObject> m_Panel, m_NewIndicator;
    Ref<Image> m_GlowImage, m_Picture;
    Ref<Label> m_NameText, m_CategoryText, m_DescriptionText, m_StatsText;
    Ref<Button> m_ExitButton, m_EquipButton, m_OpenUpgradesButton, m_BuyWithCashButton, m_BuyWithGoldButton;

    void Initialize();
    void Open(Equipment item);
    /// After an upgrade.
    void Refresh();
    void Close();
    bool IsOpen() const;

    Event<Equipment>& OnEquip() { return m_OnEquip; }
    Event<Equipment>& OnBought() { return m_OnBought; }
    Event<Equipment>& OnUpgrade() { return m_OnUpgrade; }

private:
    void ShowPrices();
    void Buy(bool withGold);

    Equipment m_Item{};
    Event<Equipment> m_OnEquip, m_OnBought, m_OnUpgrade;
};
}
