#pragma once

#include "game/frame/singletons.h"
#include "game/kinds/equipment.h"
#include "game/modes/defense/wave_defense_shop.h"

class Button;
class Label;

namespace Korvane::WaveDefenseShop {
struct WeaponShopItem {
    Equipment Weapon{};
    int Cost = 0;    // defense points
};

/// A shop that opens a panel with weapons. A bought weapon replaces the one in the player's hand.
class WaveDefenseWeaponShop : public WaveDefenseShopBase {
public:
    std::vector<WeaponShopItem> m_AvailableWeapons;    // set by the level, sorted by price

    std::string GetShopText() const override;

private:
    void OnTriggerExit(Collider& other) override;
    void Deliver() override;
};

/// The panel that all weapon shops share. The battle goes on while it is open.
class WeaponShopManager : public SceneManager<WeaponShopManager> {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_WeaponShop;
    Ref<Label> m_Title, m_AvailablePointsText;
    Ref<SceneObject> m_WeaponContainer;
    std::function<Button&(const WeaponShopItem&)> m_CreateWeaponButton;    // adds a button to `m_WeaponContainer`
    std::function<void(Button&, bool isSelected)> m_SetHighlighted;
    Ref<Button> m_ExitButton, m_PurchaseButton;

    bool Opened() const;
    void Open(const std::vector<WeaponShopItem>& availableWeapons);
    void Close();

private:
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    /// Selects an item, or buys it if it is already selected.
    void HandleClick(const WeaponShopItem& item, Button& button);
    void Purchase();

    std::optional<WeaponShopItem> m_SelectedItem;
    Ref<Button> m_SelectedButton;
};
}
