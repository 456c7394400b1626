#include "game/menus/rooms/user_profile_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/battle/audio_manager.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/item_table.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/format.h"
#include "game/frame/language_manager.h"
#include "game/frame/number_text.h"
#include "game/frame/player_records.h"
#include "game/online/properties.h"

namespace Korvane {
using Multiplayer::ReadEnum;
using Multiplayer::ReadProperty;

namespace {
constexpr int MostUpgrades = 50, MostOfAnUpgrade = 10, MostSkills = 520, MostOfASkill = 40;    // levels
constexpr Vec2 SmallPicture{50, 50}, WidePicture{150, 50};

using UpgradeTexts = decltype(I18N::LanguageScheme::CharacterUpgradeView);
constexpr struct {
    const char* Key;
    std::string UpgradeTexts::* Name;
} Upgrades[] = {{"CharacterUpgradeHealthLevel", &UpgradeTexts::EnhanceHealth},
                {"CharacterUpgradeArmorLevel", &UpgradeTexts::EnhanceArmor},
                {"CharacterUpgradeResistanceLevel", &UpgradeTexts::Resistance},
                {"CharacterUpgradeCriticalLevel", &UpgradeTexts::CriticalHit},
                {"CharacterUpgradeStaminaLevel", &UpgradeTexts::Stamina}};

using SkillTexts = decltype(I18N::LanguageScheme::skillsView);
constexpr struct {
    const char* Key;
    std::string SkillTexts::* Name;
} Skills[] = {{"SkillsPhysical", &SkillTexts::physical},      {"SkillsCombat", &SkillTexts::combat},
              {"SkillsDefense", &SkillTexts::defense},        {"SkillsLuck", &SkillTexts::luck},
              {"SkillsAvoidance", &SkillTexts::avoidance},    {"SkillsTactics", &SkillTexts::tactics},
              {"SkillsCommando", &SkillTexts::commando},      {"SkillsGrenadier", &SkillTexts::grenadier},
              {"SkillsGuerilla", &SkillTexts::guerilla},      {"SkillsArmorer", &SkillTexts::Armorer},
              {"SkillsBerserker", &SkillTexts::Berserker},    {"SkillsMedicine", &SkillTexts::Medicine},
              {"SkillsSurvivalism", &SkillTexts::Survivalism}};

const auto& Texts() { return LanguageManager::Data().UserProfile; }

std::string Whole(float number) { return GroupedNumber(std::llround(std::isfinite(number) ? number : 0)); }
std::string Fact(const std::string& name, const std::string& value) { return FormatText("{0}: <color=#00FFC7>{1}</color>", name, value); }
std::string Share(const std::string& name, int level, int most)
{
    return FormatText("{0} <color=#00FFC7>({1}/{2})</color>", name, level, most);
}

/// Who has hardly fought has no best moment yet: "BestVital" or "BestDamage".
bool HasHappened(const PropertyTable& properties, const std::string& moment)
{
    return ReadEnum<GameMode>(properties, moment + "GameMode") != GameMode::None;
}

/// The mode and the perk of such a moment.
std::string Occasion(const PropertyTable& properties, const std::string& moment)
{
    return Fact(Texts().GameMode, LanguageManager::GetGameModeName(ReadEnum<GameMode>(properties, moment + "GameMode"))) + "\n" +
           Fact(Texts().Perk, FormatText("{0} Lv{1} | T{2}", LanguageManager::GetPerkName(ReadEnum<PerkType>(properties, moment + "Perk")),
                                         ReadProperty<int>(properties, moment + "Level"), ReadProperty<int>(properties, moment + "Tier")));
}
}

void UserProfilePanel::Initialize()
{
    m_ExitUserProfilePanelButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
}

void UserProfilePanel::UpdateTexts() const { m_ExitUserProfilePanelButton->Caption()->SetText(LanguageManager::Data().common.close); }

void UserProfilePanel::Open(const RoomPlayer& player) const
{
    const auto& properties = player.Properties;
    const auto count = [&](const char* key) { return GroupedNumber(ReadProperty<int>(properties, key)); };
    const auto role = static_cast<PlayerType>(ReadProperty<uint8_t>(properties, "PlayerType"));
    m_PlayerTypeText->Object().SetActive(role == PlayerType::TaskForce || role == PlayerType::Developer);
    m_PlayerTypeText->SetText(role == PlayerType::Developer ? "[Official Developer Account]" : "[Task Force Member, Game Contributor]");
    m_PlayerTypeText->SetTint(role == PlayerType::Developer ? Color::Hex(0xFF4400) : Color::Hex(0x00CFFF));
    m_UserIDAndNicknameText->SetText(Fact(Texts().UserID, Format::SanitizeText(ReadProperty<std::string>(properties, "ID"))) + "\n" +
                                     Fact(Texts().UserNickname, Format::SanitizeText(player.Nickname)));
    m_TotalGamePlayAndTimeText->SetText(Fact(Texts().TotalMatchPlayed, count("TotalGamePlayed")) + "\n" +
                                        Fact(Texts().TotalMultiplayerPlayed, count("TotalMultiplayerPlayed")));
    m_TotalKillsText->SetText(Fact(Texts().TotalHumanKills, count("TotalHumanKills")) + "\n" +
                              Fact(Texts().TotalZombieKills, count("TotalZombieKills")));
    ShowBestVital(properties);
    ShowBestDamage(properties);

    auto upgrades = Share(Texts().CharacterUpgrades, ReadProperty<int>(properties, "TotalCharacterUpgraded"), MostUpgrades);
    for (const auto& [key, name] : Upgrades)
        upgrades += "\n" + Share(LanguageManager::Data().CharacterUpgradeView.*name, ReadProperty<int>(properties, key), MostOfAnUpgrade);
    m_CharacterUpgradesText->SetText(upgrades);
    auto skills = Share(Texts().Skills, ReadProperty<int>(properties, "TotalSkills"), MostSkills);
    for (const auto& [key, name] : Skills)
        skills += "\n" + Share(LanguageManager::Data().skillsView.*name, ReadProperty<int>(properties, key), MostOfASkill);
    m_SkillsText->SetText(skills);
    m_OwnedText->SetText(Fact(Texts().OwnedWeaponsAndEquipment, std::to_string(ReadProperty<int>(properties, "OwnedEquipment"))));
    m_UserProfilePanel->SetActive(true);
}

void UserProfilePanel::ShowBestVital(const PropertyTable& properties) const
{
    const auto value = Whole(ReadProperty<float>(properties, "BestVitalValue"));
    const bool hasHappened = HasHappened(properties, "BestVital");
    m_BestVitalText->SetText(Fact(Texts().BestVital, value + " " + Texts().HP));
    m_BestVitalPerkImage->Object().SetActive(hasHappened);
    m_BestVitalDetailText->Object().SetActive(hasHappened);
    if (!hasHappened)
        return;
    m_BestVitalPerkImage->SetPicture(SpriteManager::Instance().GetPerkIcon(ReadEnum<PerkType>(properties, "BestVitalPerk")));
    m_BestVitalDetailText->SetText(FormatText("{0}\n<color=#00FFC7>{1}</color> {2}", Occasion(properties, "BestVital"), value, Texts().HP));
}

void UserProfilePanel::ShowBestDamage(const PropertyTable& properties) const
{
    const auto number = [&](const char* key) { return ReadProperty<float>(properties, key); };
    auto weapon = ReadProperty<Equipment>(properties, "BestDamageWeapon");
    if (!FindItem(weapon))
        weapon = Equipment::None;
    const bool isSmall = weapon == Equipment::None || EquipmentHelper::IsHandGrenade(weapon) || EquipmentHelper::IsGadgetWeapon(weapon);
    const auto info = View::EquipmentCatalogue(LanguageManager::GetItemText).GetEquipmentInfo(weapon);
    const bool hasHappened = HasHappened(properties, "BestDamage");
    m_BestDamageText->SetText(Fact(Texts().BestDamage, Whole(number("BestDamageValue"))));
    m_BestDamageImage->Object().SetActive(hasHappened);
    m_BestDamageWeaponNameText->Object().SetActive(hasHappened);
    m_BestDamageWeaponDetailText->Object().SetActive(hasHappened);
    if (!hasHappened)
        return;
    m_BestDamageImage->Get<Area>()->SetSize(isSmall ? SmallPicture : WidePicture);
    m_BestDamageImage->SetPicture(isSmall ? info.sprite : info.fitSprite);
    m_BestDamageWeaponNameText->SetText(info.name);
    const auto fallOff = std::floor(number("BestDamageWeaponPenetrationDamageFallOff") * 100);
    m_BestDamageWeaponDetailText->SetText(Occasion(properties, "BestDamage") + "\n" +
                                          Fact(Texts().WeaponDamage, Whole(number("BestDamageWeaponDamage"))) + "\n" +
                                          Fact(Texts().WeaponRange, Whole(number("BestDamageWeaponRange")) + " " + Texts().Units) + "\n" +
                                          Fact(Texts().WeaponPenetration, NumberText(number("BestDamageWeaponPenetration"))) + ", " +
                                          Fact(Texts().WeaponPenetrationDamageFallOff, NumberText(fallOff) + "%") + "\n" +
                                          Fact(Texts().WeaponAmmo, NumberText(number("BestDamageWeaponCurrentAmmoInClip")) + " / " +
                                                                       NumberText(number("BestDamageWeaponCurrentAmmo"))));
}
}
