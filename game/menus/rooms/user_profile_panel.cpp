#include "game/menus/rooms/user_profile_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
#include "game/equipment/equipment_catalogue.h"
#include "game/equipment/equipment_helper.h"
#include "game/equipment/item_table.h"
#include "game/equipment/sprite_manager.h"
#include "game/frame/audio_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/language_manager.h"
#include "game/frame/mode_table.h"
#include "game/frame/number_text.h"
#include "game/frame/player_records.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/online/names.h"
#include "game/online/player_properties.h"
#include "game/online/properties.h"
#include "game/player/skill_steps.h"
#include "game/progression/skill_table.h"

namespace Korvane {
using Multiplayer::ReadEnum;
using Multiplayer::ReadProperty;
using Multiplayer::RoomNameWidth;
using Multiplayer::ToDisplayName;

namespace {
constexpr Vec2 SmallPicture{50, 50}, WidePicture{150, 50};

// In the order of `CharacterUpgradeLevelsOf` and `SkillLevelsOf`.
using UpgradeTexts = decltype(I18N::LanguageScheme::CharacterUpgradeView);
constexpr std::string UpgradeTexts::* UpgradeNames[] = {&UpgradeTexts::EnhanceHealth, &UpgradeTexts::EnhanceArmor,
                                                        &UpgradeTexts::Resistance, &UpgradeTexts::CriticalHit, &UpgradeTexts::Stamina};
using SkillTexts = decltype(I18N::LanguageScheme::skillsView);
constexpr std::string SkillTexts::* SkillNames[] = {
    &SkillTexts::physical,  &SkillTexts::combat,   &SkillTexts::defense,    &SkillTexts::luck,      &SkillTexts::avoidance,
    &SkillTexts::tactics,   &SkillTexts::commando, &SkillTexts::grenadier,  &SkillTexts::guerrilla, &SkillTexts::Armorer,
    &SkillTexts::Berserker, &SkillTexts::Medicine, &SkillTexts::Survivalism};

const auto& Texts() { return LanguageManager::Data().UserProfile; }

std::string Whole(float number) { return GroupedNumber(std::llround(std::isfinite(number) ? number : 0)); }
std::string Fact(const std::string& name, const std::string& value) { return FormatText("{0}: <color=#00FFC7>{1}</color>", name, value); }
std::string Share(const std::string& name, int level, int most)
{
    return FormatText("{0} <color=#00FFC7>({1}/{2})</color>", name, level, most);
}

int MostLevelsInGroup(size_t group)
{
    int most = 0;
    for (const auto& skill : SkillGroups()[group].Skills)
        most += StepOf(skill.Skill).ForSale();
    return most;
}

/// Who has hardly fought has no best moment yet: "BestVital" or "BestDamage".
bool HasHappened(const PropertyTable& properties, const std::string& moment)
{
    return ReadEnum<GameMode>(properties, moment + "GameMode") != GameMode::None;
}

/// The mode and the perk of such a moment.
std::string Occasion(const PropertyTable& properties, const std::string& moment)
{
    const auto* mode = FindFacts(ReadEnum<GameMode>(properties, moment + "GameMode"));    // the shooting range counts, too
    return Fact(Texts().GameMode, mode ? *mode->Name : "") + "\n" +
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

void UserProfilePanel::Open(const RoomPlayer& player) const
{
    const auto& properties = player.Properties;
    const auto count = [&](const char* key) { return GroupedNumber(ReadProperty<int>(properties, key)); };
    const auto role = Multiplayer::ClaimedTypeOf(player);
    const bool isDeveloper = role == PlayerType::Developer;
    m_PlayerTypeText->Object().SetActive(isDeveloper || role == PlayerType::TaskForce);
    m_PlayerTypeText->SetText(isDeveloper ? "[Official Developer Account]" : "[Task Force Member, Game Contributor]");
    m_PlayerTypeText->SetTint(Color::Hex(isDeveloper ? 0xFF4400 : 0x00CFFF));
    const auto id = ToDisplayName(ReadProperty<std::string>(properties, "ID"), RoomNameWidth);
    m_UserIDAndNicknameText->SetText((id.empty() ? "" : Fact(Texts().UserID, id) + "\n") +
                                     Fact(Texts().UserNickname, Multiplayer::NameOf(player)));
    m_TotalGamePlayAndTimeText->SetText(Fact(Texts().TotalMatchPlayed, count("TotalGamePlayed")) + "\n" +
                                        Fact(Texts().TotalMultiplayerPlayed, count("TotalMultiplayerPlayed")));
    m_TotalKillsText->SetText(Fact(Texts().TotalHumanKills, count("TotalHumanKills")) + "\n" +
                              Fact(Texts().TotalZombieKills, count("TotalZombieKills")));
    ShowBestVital(properties);
    ShowBestDamage(properties);

    const auto list = [&](const std::string& title, const char* total, const std::vector<int>& levels, auto mostOf, auto nameOf) {
        std::string lines;
        int most = 0;
        for (size_t i = 0; i < levels.size(); ++i) {
            lines += "\n" + Share(nameOf(i), levels[i], mostOf(i));
            most += mostOf(i);
        }
        return Share(title, ReadProperty<int>(properties, total), most) + lines;
    };
    const auto& texts = LanguageManager::Data();
    m_CharacterUpgradesText->SetText(list(
        Texts().CharacterUpgrades, "TotalCharacterUpgraded", Multiplayer::CharacterUpgradeLevelsOf(player),
        [](size_t) { return GameSettings::MaxCharacterUpgradeLevel; },
        [&](size_t i) { return texts.CharacterUpgradeView.*UpgradeNames[i]; }));
    m_SkillsText->SetText(list(Texts().Skills, "TotalSkills", Multiplayer::SkillLevelsOf(player), MostLevelsInGroup,
                               [&](size_t i) { return texts.skillsView.*SkillNames[i]; }));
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
    m_BestVitalPerkImage->SetPicture(SpriteManager::GetPerkIcon(ReadEnum<PerkType>(properties, "BestVitalPerk")));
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
