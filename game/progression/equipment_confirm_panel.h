#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/equipment.h"
#include "game/progression/purchase.h"

class Button;
class Image;
class Label;

namespace Korvane::View {
/// Shows one item in detail, with buttons to equip, upgrade or buy it.
class EquipmentConfirmPanel : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Panel, m_NewIndicator;
    Ref<Image> m_GlowImage, m_Picture;
    Ref<Label> m_NameText, m_CategoryText, m_DescriptionText, m_StatsText;
    Ref<Button> m_ExitButton, m_EquipButton, m_OpenUpgradesButton, m_BuyWithCashButton, m_BuyWithGoldButton;

    void Initialize();
    void Open(Equipment item);
    /// Updates the texts and buttons. Must be called after an upgrade.
    void Refresh();
    void Close();
    bool IsOpen() const;

    Event<Equipment>& OnEquipClicked() { return m_OnEquipClicked; }
    Event<Equipment>& OnBought() { return m_OnBought; }
    Event<Equipment>& OnUpgradesClicked() { return m_OnUpgradesClicked; }

private:
    void UpdateButtons();
    void Buy(Currency currency);

    Equipment m_Item{};
    Event<Equipment> m_OnEquipClicked, m_OnBought, m_OnUpgradesClicked;
};
}
