#pragma once

#include "engine/core/event.h"
#include "engine/scene/component.h"
#include "game/kinds/equipment.h"
#include "game/kinds/weapon_upgrade_type.h"
#include "game/progression/purchase.h"

#include <map>

class Button;
class Image;
class Label;

namespace Korvane::View {
/// Sells the upgrades of a weapon that the player owns. They are permanent and apply with every perk.
class WeaponUpgradePanel : public Component {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_Panel, m_Rows;
    Ref<Image> m_GlowImage, m_Picture;
    Ref<Label> m_TitleText, m_StatsText;
    Ref<Button> m_CloseButton;
    struct Row {
        Ref<Label> UpgradeText;
        Ref<Button> BuyButton;
    };
    std::function<Row(SceneObject& rows)> m_AddRow;
    std::function<void(Button& button, const std::string& text, bool isForGold)> m_SetCaption;    // gold has its own color

    void Initialize();
    void Open(Equipment weapon);
    void Close();
    /// Updates the texts and prices. Must be called when the language has changed.
    void Refresh();
    bool IsOpen() const;
    Event<>& OnClosed() { return m_OnClosed; }

private:
    void CreateRows();
    void Upgrade(WeaponUpgradeType type);
    Price GetNextPrice(WeaponUpgradeType type) const;

    Equipment m_Weapon{};
    std::map<WeaponUpgradeType, Row> m_RowOfUpgrade;
    Event<> m_OnClosed;
};
}
