#include "game/progression/weapon_upgrade_panel.h"

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/equipment_rules.h"
#include "game/frame/achievement_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/utils.h"
#include "game/progression/item_info.h"
#include "game/progression/weapon_texts.h"

namespace Korvane::View {
namespace {
constexpr int MaxLevelForCash = 3;    // higher levels cost gold

/// Whether the upgrade changes anything on this weapon. The panel leaves out all others.
bool IsUsefulFor(Equipment weapon, WeaponUpgradeType type)
{
    switch (type) {
    case WeaponUpgradeType::ExplosionRadius: return EquipmentHelper::IsExplosiveWeapon(weapon);
    case WeaponUpgradeType::BurningDamage: return EquipmentHelper::IsFlameWeapon(weapon);
    case WeaponUpgradeType::PenetrationPower:
    case WeaponUpgradeType::PenetrationDamageFallOff: return !EquipmentHelper::IsHealingWeapon(weapon);
    default: return true;
    }
}

/// Whether the level after `level` costs gold. This also decides the color of the highest level, which has no price.
bool IsForGold(WeaponUpgradeType type, int level) { return level >= MaxLevelForCash || type == WeaponUpgradeType::PenetrationPower; }
}

void WeaponUpgradePanel::Initialize()
{
    m_Panel->SetActive(false);
    m_CloseButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
}

void WeaponUpgradePanel::Open(Equipment weapon)
{
    AudioManager::PlayClickSound();
    m_Weapon = weapon;
    CreateRows();
    m_Panel->SetActive(true);
}

void WeaponUpgradePanel::Close()
{
    if (!IsOpen())
        return;
    m_Panel->SetActive(false);
    m_OnClosed.Raise();
}

bool WeaponUpgradePanel::IsOpen() const { return m_Panel->IsSelfActive(); }

/// Shows the weapon, and creates a row with a buy button for each upgrade that is useful for it.
void WeaponUpgradePanel::CreateRows()
{
    const auto info = InfoOf(m_Weapon);
    const auto& weaponPicture = info.fitSprite;
    m_Picture->SetPicture(weaponPicture);
    m_GlowImage->SetPicture(EquipmentCatalogue::GetGlowImage(info));
    Utils::RemoveAllChildren(*m_Rows);
    m_RowOfUpgrade.clear();
    // The group contains all upgrades, also those at level 0.
    for (const auto& [type, level] : PlayerDataManager::SavedData().GetWeaponUpgradeGroup(m_Weapon).Upgrades) {
        if (!IsUsefulFor(m_Weapon, type))
            continue;
        const Row row = m_AddRow(*m_Rows);
        row.BuyButton->OnClick().Add(this, [this, clickedType = type] { Upgrade(clickedType); });
        m_RowOfUpgrade[type] = row;
    }
    Refresh();
}

/// Doesn't create new rows, because the button that the player has selected with the keys must stay.
void WeaponUpgradePanel::Refresh()
{
    m_TitleText->SetText(LanguageManager::Data().equipmentView.upgrade + " " + InfoOf(m_Weapon).name);
    m_StatsText->SetText(WeaponTexts::GetWeaponStatsText(m_Weapon));
    for (const auto& [type, row] : m_RowOfUpgrade) {
        const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_Weapon, type);
        const bool isForSale = level < GameSettings::MaxWeaponUpgradeLevel;
        row.UpgradeText->SetText(WeaponTexts::GetUpgradeText(m_Weapon, type, level));
        row.BuyButton->SetInteractable(isForSale);
        const auto caption = isForSale ? GetNextPrice(type).Text() : LanguageManager::Data().equipmentView.maxLevel;
        m_SetCaption(*row.BuyButton, caption, IsForGold(type, level));
    }
}

Price WeaponUpgradePanel::GetNextPrice(WeaponUpgradeType type) const
{
    const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_Weapon, type);
    const int cash = EquipmentRules::GetUpgradeCost(m_Weapon, type, level + 1);
    return Price::FromCash(cash, IsForGold(type, level));
}

void WeaponUpgradePanel::Upgrade(WeaponUpgradeType type)
{
    const auto give = [&](PlayerData& profile) { profile.IncreaseWeaponUpgradeLevel(m_Weapon, type); };
    const bool isPaid = GetNextPrice(type).TryPay(TransactionType::PurchaseWeaponUpgrade, give);
    if (!isPaid)
        return;
    AchievementManager::Unlock(Achievement::FirstUpgrade);
    if (PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_Weapon, type) == GameSettings::MaxWeaponUpgradeLevel)
        AchievementManager::Unlock(Achievement::FullyUpgraded);
    Refresh();
}
}
