#pragma once

#include "game/frame/singletons.h"
#include "game/kinds/equipment.h"
#include "game/modes/defense/wave_defense_shop.h"

class Button;
class Label;

namespace Korvane::WaveDefenseShop {
struct WeaponShopItem {
    Equipment Weapon{};
    int Cost = 0;    // defence points
};

/// Opens a rack of weapons. What is bought takes the place of the weapon in hand.
class WaveDefenseWeaponShop : public WaveDefenseShopBase {
public:
    std::vector<WeaponShopItem> m_AvailableWeapons;    // set by the level; the cheapest first

    std::string GetShopText() const override;

private:
    void OnTriggerExit(Collider& other) override;
    void Deliver() override;
};

/// The panel that all racks share. The fight goes on behind it.
class WeaponShopManager : public SceneManager<WeaponShopManager> {
public:
    // Set by the screen.
    Ref<SceneObject> m_WeaponShop;
    Ref<Label> m_Title, m_AvailablePointsText;
    Ref<SceneObject> m_WeaponContainer;
    std::function<Button&(const WeaponShopItem&)> m_AddWeaponButton;    // into the container
    std::function<void(Button&, bool)> m_ShowSelected;
    Ref<Button> m_ExitButton, m_PurchaseButton;

    bool Opened() const;
    void Open(const std::vector<WeaponShopItem>& availableWeapons);
    void Close();

private:
    void OnSetUp() override;
    void OnStart() override;
    void OnFrame() override;
    /// Pressed once more, the chosen one is bought.
    void Choose(const WeaponShopItem& item, Button& button);
    void Purchase();

    std::optional<WeaponShopItem> m_SelectedItem;
    Ref<Button> m_SelectedButton;
};
}
