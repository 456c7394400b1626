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
#include "game/progression/weapon_texts.h"

namespace Korvane::View {
namespace {
constexpr int LastLevelForCash = 3;

bool Fits(Equipment weapon, WeaponUpgradeType type)
{
    switch (type) {
    case WeaponUpgradeType::ExplosionRadius: return EquipmentHelper::IsExplosiveWeapon(weapon);
    case WeaponUpgradeType::BurningDamage: return EquipmentHelper::IsFlameWeapon(weapon);
    case WeaponUpgradeType::PenetrationPower:
    case WeaponUpgradeType::PenetrationDamageFallOff: return !EquipmentHelper::IsHealingWeapon(weapon);
    default: return true;
    }
}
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
    List();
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

void WeaponUpgradePanel::List()
{
    const auto info = EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(m_Weapon);
    m_Picture->SetPicture(info.fitSprite);
    m_TitleText->SetText(LanguageManager::Data().equipmentView.upgrade + " " + info.name);
    Utils::RemoveAllChildren(*m_Rows);
    m_Listed.clear();
    for (const auto& [type, level] : PlayerDataManager::SavedData().GetWeaponUpgradeGroup(m_Weapon).Upgrades) {
        if (!Fits(m_Weapon, type))
            continue;
        m_Listed[type] = m_AddRow(*m_Rows);
        m_Listed[type].BuyButton->OnClick().Add(this, [this, kind = type] { Upgrade(kind); });
    }
    ShowLevels();
}

/// The rows stay, and so does whoever walks along them by keys.
void WeaponUpgradePanel::ShowLevels()
{
    m_StatsText->SetText(WeaponTexts::GetWeaponStatsText(m_Weapon));
    for (const auto& [type, row] : m_Listed) {
        const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_Weapon, type);
        const bool isForSale = level < GameSettings::MaxWeaponUpgradeLevel;
        row.UpgradeText->SetText(WeaponTexts::GetUpgradeText(m_Weapon, type, level));
        row.BuyButton->SetInteractable(isForSale);
        if (isForSale)
            m_ShowPrice(*row.BuyButton, PriceOfNext(type));
        else
            row.BuyButton->Caption()->SetText(LanguageManager::Data().equipmentView.maxLevel);
    }
}

Price WeaponUpgradePanel::PriceOfNext(WeaponUpgradeType type) const
{
    const int level = PlayerDataManager::SavedData().GetWeaponUpgradeLevel(m_Weapon, type);
    const int cash = EquipmentRules::GetUpgradeCost(m_Weapon, type, level + 1);
    const bool isForGold = level >= LastLevelForCash || type == WeaponUpgradeType::PenetrationPower;
    return {isForGold ? GameSettings::GetCashToGold(cash, 1) : cash, isForGold};
}

void WeaponUpgradePanel::Upgrade(WeaponUpgradeType type)
{
    if (!PriceOfNext(type).Pay(TransactionType::PurchaseWeaponUpgrade))
        return;
    auto& profile = PlayerDataManager::SavedData();
    profile.IncreaseWeaponUpgradeLevel(m_Weapon, type);
    PlayerDataManager::Instance().Save();
    AchievementManager::Unlock(Achievement::FirstUpgrade);
    if (profile.GetWeaponUpgradeLevel(m_Weapon, type) == GameSettings::MaxWeaponUpgradeLevel)
        AchievementManager::Unlock(Achievement::FullyUpgraded);
    ShowLevels();
}
}
