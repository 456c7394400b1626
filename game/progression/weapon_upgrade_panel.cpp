#include "game/progression/weapon_upgrade_panel.h"

#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/equipment_rules.h"
#include "game/frame/achievement_manager.h"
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
    const auto& texts = LanguageManager::Data().equipmentView;
    const auto info = EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(m_Weapon);
    m_Picture->SetPicture(info.fitSprite);
    m_TitleText->SetText(texts.upgrade + " " + info.name);
    m_StatsText->SetText(WeaponTexts::GetWeaponStatsText(m_Weapon));

    Utils::RemoveAllChildren(*m_Rows);
    for (const auto& [type, level] : PlayerDataManager::SavedData().GetWeaponUpgradeGroup(m_Weapon).Upgrades) {
        if (!Fits(m_Weapon, type))
            continue;
        const bool isForGold = level >= LastLevelForCash || type == WeaponUpgradeType::PenetrationPower;
        const auto row = m_AddRow(*m_Rows, isForGold);
        row.UpgradeText->SetText(WeaponTexts::GetUpgradeText(m_Weapon, type, level));
        const bool isForSale = level < GameSettings::MaxWeaponUpgradeLevel;
        row.BuyButton->SetInteractable(isForSale);
        if (!isForSale) {
            row.BuyButton->Caption()->SetText(texts.maxLevel);
            continue;
        }
        const int cash = EquipmentRules::GetUpgradeCost(m_Weapon, type, level + 1);
        const Price price{isForGold ? GameSettings::GetCashToGold(cash, 1) : cash, isForGold};
        row.BuyButton->Caption()->SetText(price.Text());
        row.BuyButton->OnClick().Add(this, [this, kind = type, price] { Upgrade(kind, price); });
    }
}

void WeaponUpgradePanel::Upgrade(WeaponUpgradeType type, Price price)
{
    if (!price.Pay(TransactionType::PurchaseWeaponUpgrade))
        return;
    auto& profile = PlayerDataManager::SavedData();
    profile.IncreaseWeaponUpgradeLevel(m_Weapon, type);
    PlayerDataManager::Instance().Save();
    AchievementManager::Unlock(Achievement::FirstUpgrade);
    if (profile.GetWeaponUpgradeLevel(m_Weapon, type) == GameSettings::MaxWeaponUpgradeLevel)
        AchievementManager::Unlock(Achievement::FullyUpgraded);
    List();
}
}
