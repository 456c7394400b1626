#pragma once

#include "engine/core/event.h"
#include "game/frame/singletons.h"
#include "game/modes/capture/war_shop_items.h"

#include <array>

class Button;
class Image;
class Label;
class ScrollView;

namespace Korvane {
/// Where the host of a capture battle turns strategy points into missiles, vehicles and a better army; the fight goes on
/// behind it. It keeps what was bought, and takes the points: what a purchase does is the mode's matter. Other battles have
/// none.
class WarShopManager : public SceneManager<WarShopManager> {
public:
    // Set by the screen.
    Ref<SceneObject> m_WarShopPanel;
    Ref<Button> m_OpenWarShopButton, m_CloseWarShopButton;
    Ref<Label> m_OpenWarShopText, m_StrategyPointText, m_TitleText, m_AvailableSPText;
    std::vector<std::pair<WarShopCategory, Ref<Button>>> m_CategoryButtons;
    std::function<void(Button&, bool)> m_ShowActiveCategory;
    Ref<ScrollView> m_ShopItemScrollRect;
    Ref<SceneObject> m_ShopItemContainer;
    struct ItemRow {
        Ref<Image> Picture;
        Ref<Label> Title, Description, Effects;
        Ref<Button> BuyButton;
    };
    std::function<ItemRow(WarShopItem)> m_AddItemRow;    // into the container; its button is named after it
    std::function<void(Button&, bool)> m_ShowAffordable;

    bool Opened() const;
    void Open();
    void Close();
    void CloseWithoutSound();

    int StrategyPoint() const { return m_StrategyPoint; }
    void AddStrategyPoints(int points);
    /// Takes the points, or says why not.
    void Purchase(const WarShopOffer& offer);
    Event<WarShopItem>& OnPurchased() { return m_OnPurchased; }

    /// 0 to 10; 0 where there is no shop.
    static int GetPlayerUpgradeLevel(TarvexModePlayerUpgradeType type);
    /// What all its levels bring together, as the shop writes it.
    static float GetPlayerUpgrade(TarvexModePlayerUpgradeType type);
    void IncreasePlayerUpgradeLevel(TarvexModePlayerUpgradeType type);
    /// On the master.
    TarvexModeUnitSpawnData& UnitData(UnitTeam team) { return m_UnitData[team == UnitTeam::Enemy]; }
    /// The players' vehicles of a kind that are in the field.
    int& Deployed(FieldUnit vehicle) { return m_Deployed[static_cast<size_t>(vehicle)]; }

private:
    void OnStart() override;
    void OnFrame() override;
    void ChooseCategory(WarShopCategory category);
    void ShowCategory(WarShopCategory category);
    void FillRow(const ItemRow& row, const WarShopOffer& offer);
    int GetItemLevel(const WarShopOffer& offer);
    std::string GetRefusal(const WarShopOffer& offer);
    void ShowStrategyPoints() const;

    int m_StrategyPoint = 0;
    WarShopCategory m_ActiveCategory = WarShopCategory::FireSupport;
    std::vector<std::pair<const WarShopOffer*, ItemRow>> m_Rows;    // of the category that is shown
    std::array<TarvexModeUnitSpawnData, 2> m_UnitData;              // allies, enemies
    std::array<int, 6> m_PlayerUpgrades{};
    std::array<int, FieldUnitCount> m_Deployed{};
    Event<WarShopItem> m_OnPurchased;
};
}
