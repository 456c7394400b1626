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
/// The war shop, in which the host (the player on the master's machine) spends strategy points on fire support, vehicles and upgrades while
/// the battle goes on. This class shows the shop and keeps the points and the levels; `TarvexModeBase` delivers what was bought. Other
/// modes have no war shop.
class WarShopManager : public SceneManager<WarShopManager> {
public:
    // Set in `content/screens`.
    Ref<SceneObject> m_WarShopPanel;
    Ref<Button> m_OpenWarShopButton, m_CloseWarShopButton;
    Ref<Label> m_OpenWarShopText, m_StrategyPointText, m_TitleText, m_AvailableSPText;
    std::vector<std::pair<WarShopCategory, Ref<Button>>> m_CategoryButtons;
    std::function<void(Button&, bool isActive)> m_SetHighlighted;
    Ref<ScrollView> m_ShopItemScrollRect;
    Ref<SceneObject> m_ShopItemContainer;
    struct ItemRow {
        Ref<Image> Picture;
        Ref<Label> Title, Description, Effects;
        Ref<Button> BuyButton;
    };
    std::function<ItemRow(WarShopItem)> m_AddItemRow;    // adds a row to `m_ShopItemContainer`
    std::function<void(Button&, bool isAffordable)> m_ShowAffordable;

    bool Opened() const;
    void Open();
    void Close();
    void CloseWithoutSound();

    /// Returns the points that the players have earned together. Only valid on the master.
    int StrategyPoint() const { return m_StrategyPoint; }
    void AddSharedStrategyPoints(int points);
    /// Buys the item, or shows why it can't be bought.
    void Purchase(const WarShopOffer& offer);
    Event<WarShopItem>& OnPurchased() { return m_OnPurchased; }

    /// Returns the level of an upgrade, 0 to 10. It's 0 in modes without a war shop.
    static int GetPlayerUpgradeLevel(TarvexModePlayerUpgradeType type);
    /// Returns the total bonus of an upgrade at its current level: points for `HP` and `AP`, percent for the others (20 means 20 %).
    static float GetPlayerUpgrade(TarvexModePlayerUpgradeType type);
    void IncreasePlayerUpgradeLevel(TarvexModePlayerUpgradeType type);
    /// Returns the levels of a team's army. Only valid on the master.
    TarvexModeUnitSpawnData& UnitData(UnitTeam team) { return m_UnitData[team == UnitTeam::Enemy ? 1 : 0]; }
    // The players can have one vehicle of each kind at a time. These functions say when one enters the battle, and when it is lost.
    void AddDeployedVehicle(FieldUnit vehicle) { ++m_Deployed[static_cast<size_t>(vehicle)]; }
    void RemoveDeployedVehicle(FieldUnit vehicle) { --m_Deployed[static_cast<size_t>(vehicle)]; }

private:
    void OnStart() override;
    void OnFrame() override;
    void ChooseCategory(WarShopCategory category);
    void ShowCategory(WarShopCategory category);
    void AddRow(const WarShopOffer& offer);
    void FillRow(const ItemRow& row, const WarShopOffer& offer);
    static void ShowLevel(const ItemRow& row, const WarShopOffer& offer, int level);
    int GetItemLevel(const WarShopOffer& offer);
    /// Returns why the item can't be bought now, or an empty text if it can.
    std::string GetRefusalReason(const WarShopOffer& offer);
    void ShowStrategyPoints() const;

    int m_StrategyPoint = 0;
    WarShopCategory m_ActiveCategory = WarShopCategory::FireSupport;
    std::vector<std::pair<const WarShopOffer*, ItemRow>> m_Rows;    // of `m_ActiveCategory`
    std::array<TarvexModeUnitSpawnData, 2> m_UnitData;              // allies, enemies
    std::array<int, 6> m_PlayerUpgrades{};                          // the level of each `TarvexModePlayerUpgradeType`
    std::array<int, FieldUnitCount> m_Deployed{};                   // how many of each `FieldUnit` the players have in the battle now
    Event<WarShopItem> m_OnPurchased;
};
}
