#include "game/modes/capture/war_shop_manager.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "engine/interface/scroll_view.h"
#include "game/equipment/item_drawings.h"
#include "game/frame/audio_manager.h"
#include "game/frame/escape_manager.h"
#include "game/frame/language_manager.h"
#include "game/frame/utils.h"
#include "game/modes/framework/error_line.h"
#include "game/online/multiplayer_manager.h"

namespace Korvane {
namespace {
constexpr int MaxLevel = TarvexModeUnitSpawnData::MaxLevel;
constexpr Vec2 ScrolledToTop{0, 1};

const auto& Texts() { return LanguageManager::Data().warShop; }

const std::string& NameOf(WarShopCategory category)
{
    switch (category) {
    case WarShopCategory::FireSupport: return Texts().fireSupport;
    case WarShopCategory::Vehicle: return Texts().vehicle;
    case WarShopCategory::Strategy: return Texts().strategy;
    case WarShopCategory::Player: return Texts().player;
    case WarShopCategory::Resupply: return Texts().resupply;
    case WarShopCategory::None: break;
    }
    throw Error("Invalid WarShopCategory: " + EnumName(category));
}

/// Returns a line that says what this level of an upgrade adds. `heading` is "Current" or "Next" in the player's language.
std::string DescribeEffects(const WarShopOffer& offer, const std::string& heading, const char* color, int level)
{
    const float value = offer.ValuePerLevel * static_cast<float>(level);
    const bool hasDecimals = offer.ValuePerLevel < 1;    // tenths of a second; all other values are rounded down
    const std::string& effects = Texts().*offer.Effects;
    return FormatText("{0}: {1}", heading, FormatText(effects, color, hasDecimals ? value : std::floor(value)));
}
}

void WarShopManager::OnStart()
{
    m_WarShopPanel->SetActive(false);
    if (Multiplayer::MultiplayerManager::IsMultiplayer() && !NetworkComponent::IsMaster()) {
        m_OpenWarShopButton->Object().SetActive(false);    // only the host buys, for all players; the match ends when the host leaves
        return;
    }
    EscapeManager::Register(*this, EscapeOrder::Panel, [this] { return Opened(); }, [this] { Close(); });
    m_OpenWarShopText->SetText(Texts().openWarShop);
    m_TitleText->SetText(Texts().warShopTitle);
    m_CloseWarShopButton->Caption()->SetText(LanguageManager::Data().common.close);
    m_OpenWarShopButton->OnClick().Add(this, [this] {
        if (Opened())
            Close();
        else
            Open();
    });
    m_CloseWarShopButton->OnClick().Add(this, &WarShopManager::Close);
    for (const auto& [category, button] : m_CategoryButtons) {
        button->Caption()->SetText(NameOf(category));
        button->OnClick().Add(this, [this, category] { ChooseCategory(category); });
    }
    ShowStrategyPoints();
}

bool WarShopManager::Opened() const { return m_WarShopPanel->IsActive(); }

void WarShopManager::Open()
{
    AudioManager::PlayClickSound();
    m_WarShopPanel->SetActive(true);
    ShowCategory(WarShopCategory::FireSupport);
}

void WarShopManager::Close()
{
    AudioManager::PlayCancelSound();
    CloseWithoutSound();
}

void WarShopManager::CloseWithoutSound() { m_WarShopPanel->SetActive(false); }

/// While the shop is open, shows how many points the players together have left, and which offers they are enough for.
void WarShopManager::OnFrame()
{
    if (!Opened())
        return;
    m_AvailableSPText->SetText(FormatText(Texts().availableSP, m_StrategyPoint));
    for (const auto& [offer, row] : m_Rows) {
        const bool isMaxed = !row.BuyButton->IsInteractable();    // `FillRow` disables the button at the highest level
        const bool isAffordable = offer->Cost <= m_StrategyPoint;
        if (!isMaxed)
            m_ShowAffordable(*row.BuyButton, isAffordable);
    }
}

void WarShopManager::ChooseCategory(WarShopCategory category)
{
    if (category == m_ActiveCategory)
        return;
    AudioManager::PlayClickSound();
    ShowCategory(category);
}

void WarShopManager::ShowCategory(WarShopCategory category)
{
    m_ActiveCategory = category;
    for (const auto& [buttonCategory, button] : m_CategoryButtons) {
        const bool isActive = buttonCategory == category;
        m_SetHighlighted(*button, isActive);
    }
    Utils::RemoveAllChildren(*m_ShopItemContainer);
    m_Rows.clear();
    for (const auto& offer : WarShopOffers()) {
        if (offer.Category == category)
            AddRow(offer);
    }
    m_ShopItemScrollRect->SetPosition(ScrolledToTop);
}

/// Adds a row with a button that buys the item. The button keeps a reference to `offer`, a row of a constant table.
void WarShopManager::AddRow(const WarShopOffer& offer)
{
    const ItemRow row = m_AddItemRow(offer.Item);
    m_Rows.emplace_back(&offer, row);
    row.BuyButton->OnClick().Add(this, [this, &offer] { Purchase(offer); });
    FillRow(row, offer);
}

/// Shows the item's texts, its current and next level, and whether it can still be bought.
void WarShopManager::FillRow(const ItemRow& row, const WarShopOffer& offer)
{
    const int level = GetItemLevel(offer);    // 0 for items without levels
    const bool isMaxed = level >= MaxLevel;
    row.Picture->SetPicture(Drawing("icons/war_shop/" + DrawingName(EnumName(offer.Item))));
    row.Title->SetText(Texts().*offer.Title);
    row.Description->SetText(Texts().*offer.Description);
    row.Effects->Object().SetActive(offer.HasLevels());
    if (offer.HasLevels())
        ShowLevel(row, offer, level);
    row.BuyButton->SetInteractable(!isMaxed);
    row.BuyButton->Caption()->SetText(isMaxed ? Texts().maxLevel : FormatText("{0} SP", offer.Cost));
}

/// Adds the level to the title, and shows what the current level and the next one add.
void WarShopManager::ShowLevel(const ItemRow& row, const WarShopOffer& offer, int level)
{
    constexpr const char *CurrentColor = "#008EFF", *NextColor = "#3ee417";
    const std::string& title = Texts().*offer.Title;
    row.Title->SetText(FormatText("{0} <color={1}>({2}/{3})</color>", title, CurrentColor, level, MaxLevel));
    std::string effects = DescribeEffects(offer, Texts().current, CurrentColor, level);
    if (level < MaxLevel)
        effects += "\n" + DescribeEffects(offer, Texts().next, NextColor, level + 1);
    row.Effects->SetText(effects);
}

void WarShopManager::AddSharedStrategyPoints(int points)
{
    m_StrategyPoint += points;
    ShowStrategyPoints();
}

void WarShopManager::ShowStrategyPoints() const
{
    m_StrategyPointText->SetText(FormatText("SP: <color=#008EFF>{0} {1}</color>", m_StrategyPoint, Texts().points));
}

std::string WarShopManager::GetRefusalReason(const WarShopOffer& offer)
{
    if (m_StrategyPoint < offer.Cost)
        return Texts().errorInsufficientPoint;
    if (offer.Vehicle && m_Deployed[static_cast<size_t>(*offer.Vehicle)] > 0)
        return Texts().*offer.AlreadyDeployed;
    return "";
}

void WarShopManager::Purchase(const WarShopOffer& offer)
{
    const std::string refusalReason = GetRefusalReason(offer);
    if (!refusalReason.empty()) {
        AudioManager::PlayErrorSound();
        ErrorLine::Show(refusalReason);
        return;
    }
    AudioManager::PlaySoundOneShot(Sound("PurchasedSound"));
    AddSharedStrategyPoints(-offer.Cost);
    m_OnPurchased.Raise(offer.Item);    // the game mode delivers the item or raises its level
    for (const auto& [rowOffer, row] : m_Rows)
        FillRow(row, *rowOffer);    // shows the new level
}

int WarShopManager::GetItemLevel(const WarShopOffer& offer)
{
    if (offer.ArmyUpgrade)
        return UnitData(UnitTeam::Ally).GetLevel(*offer.ArmyUpgrade);
    return offer.PlayerUpgrade ? GetPlayerUpgradeLevel(*offer.PlayerUpgrade) : 0;
}

float WarShopManager::GetPlayerUpgrade(TarvexModePlayerUpgradeType type)
{
    // The shop has an item for each type.
    const auto& offer = *std::ranges::find(WarShopOffers(), std::optional(type), &WarShopOffer::PlayerUpgrade);
    return offer.ValuePerLevel * static_cast<float>(GetPlayerUpgradeLevel(type));
}

int WarShopManager::GetPlayerUpgradeLevel(TarvexModePlayerUpgradeType type)
{
    return HasInstance() ? Instance().m_PlayerUpgrades[static_cast<size_t>(type)] : 0;
}

void WarShopManager::IncreasePlayerUpgradeLevel(TarvexModePlayerUpgradeType type)
{
    auto& level = m_PlayerUpgrades[static_cast<size_t>(type)];
    level = std::min(level + 1, MaxLevel);
}
}
