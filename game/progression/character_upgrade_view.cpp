#include "game/progression/character_upgrade_view.h"

#include "engine/core/text_format.h"
#include "engine/interface/button.h"
#include "engine/interface/label.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"
#include "game/progression/purchase.h"

namespace Korvane::View {
namespace {
using namespace GameSettings;
using Texts = decltype(LanguageScheme::CharacterUpgradeView);

struct Upgrade {
    CharacterUpgradeType Type;
    int Cash;               // price of the first level; each further level costs this much more than the one before
    float BonusPerLevel;    // in percent if `Unit` is "%", otherwise in points
    std::string Texts::* Name;
    std::string Texts::* RaisedValue;    // name of the value that the upgrade raises, such as "HP"
    const char* Unit;
    int BasicValue;    // without upgrades
};
constexpr Upgrade Upgrades[] = {
    {CharacterUpgradeType::EnhanceHealth, 250, CharacterUpgradeHealthFactor, &Texts::EnhanceHealth, &Texts::HP, "", 100},
    {CharacterUpgradeType::EnhanceArmor, 250, CharacterUpgradeArmorFactor, &Texts::EnhanceArmor, &Texts::AP, "", 100},
    {CharacterUpgradeType::GlobalDamageResistance, 300, CharacterUpgradeGlobalDamageResistanceFactor, &Texts::Resistance,
     &Texts::Resistance, "%", 0},
    {CharacterUpgradeType::CriticalHit, 300, CharacterUpgradeCriticalHitFactor, &Texts::CriticalHit, &Texts::CriticalHit, "%", 0},
    {CharacterUpgradeType::Stamina, 400, CharacterUpgradeStaminaFactor * 100, &Texts::Stamina, &Texts::Stamina, "%", 100},
};

int LevelOf(CharacterUpgradeType type) { return PlayerDataManager::SavedData().GetCharacterUpgrade(type).Level; }

int BonusOf(const Upgrade& upgrade, int level)
{
    return static_cast<int>(std::nearbyint(upgrade.BonusPerLevel * static_cast<float>(level)));
}

Price GetCost(const Upgrade& upgrade, Currency currency)
{
    const int nextLevel = LevelOf(upgrade.Type) + 1;
    return Price::FromCash(upgrade.Cash * nextLevel, currency == Currency::Gold);
}

std::string EffectText(const Upgrade& upgrade, int level, const char* color)
{
    return FormatText("<color=#{0}>{1} +{2}{3}</color>", std::string(color),
                      LanguageManager::Data().CharacterUpgradeView.*upgrade.RaisedValue, BonusOf(upgrade, level),
                      std::string(upgrade.Unit));
}

/// Returns the values of the player's character, one a line, such as "HP: 120 (+20)": 120 with the upgrade, which adds 20.
std::string StatusText()
{
    const auto& texts = LanguageManager::Data().CharacterUpgradeView;
    std::string status;
    for (const auto& upgrade : Upgrades) {
        const int bonus = BonusOf(upgrade, LevelOf(upgrade.Type));
        const std::string& valueName = texts.*upgrade.RaisedValue;
        const std::string unit = upgrade.Unit;
        status += FormatText("{0}: <color=#40A9FF>{1}{2}</color>", valueName, upgrade.BasicValue + bonus, unit);
        status += bonus > 0 ? FormatText(" <color=#F5FF00>(+{0})</color>\n", bonus) : "\n";
    }
    // The speeds are always 100%, because no upgrade changes them.
    return status + FormatText("{0}: <color=#40A9FF>100%</color>\n{1}: <color=#40A9FF>100%</color>", texts.Speed, texts.Sprint);
}
}

void CharacterUpgradeView::OnInitialized()
{
    for (const auto& [type, row] : m_Rows) {
        row.BuyCashButton->OnClick().Add(this, [this, type] { Buy(type, Currency::Cash); });
        row.BuyGoldButton->OnClick().Add(this, [this, type] { Buy(type, Currency::Gold); });
    }
}

/// Shows the level, the effect and the prices of each upgrade.
void CharacterUpgradeView::UpdateTexts()
{
    constexpr const char *currentLevelColor = "74ea6c", *nextLevelColor = "75f4ff";
    const auto& texts = LanguageManager::Data().CharacterUpgradeView;
    m_StatusText->SetText(StatusText());
    for (const auto& upgrade : Upgrades) {
        const auto& row = m_Rows.at(upgrade.Type);
        const int level = LevelOf(upgrade.Type);
        const bool isForSale = level < MaxCharacterUpgradeLevel;
        row.NameText->SetText(FormatText("<color=#00FFCD>{0}</color> Lv <color=#0fd900>{1}</color>", texts.*upgrade.Name, level));
        std::string effect = texts.CurrentLevel + ": " + EffectText(upgrade, level, currentLevelColor);
        if (isForSale)
            effect += "\n" + texts.NextLevel + ": " + EffectText(upgrade, level + 1, nextLevelColor);
        row.EffectText->SetText(effect);

        const auto updateButton = [&](Button& button, Currency currency) {
            button.SetInteractable(isForSale);
            button.Caption()->SetText(isForSale ? GetCost(upgrade, currency).Text() : texts.MaxLevel);
        };
        const bool isSoldForCash = level < CharacterUpgradeGoldOnlyLevel;
        row.BuyCashButton->Object().SetActive(isSoldForCash);
        updateButton(*row.BuyCashButton, Currency::Cash);
        updateButton(*row.BuyGoldButton, Currency::Gold);
    }
}

void CharacterUpgradeView::Buy(CharacterUpgradeType type, Currency currency)
{
    const auto* upgrade = std::ranges::find(Upgrades, type, &Upgrade::Type);
    const auto give = [&](PlayerData& profile) { ++profile.GetCharacterUpgrade(type).Level; };
    const bool isPaid = GetCost(*upgrade, currency).TryPay(TransactionType::PurchaseCharacterUpgrade, give);
    if (isPaid)
        UpdateTexts();
}
}
