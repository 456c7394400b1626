#include "game/menus/rooms/user_profile_panel.h"

#include "engine/core/text_format.h"
#include "engine/interface/area.h"
#include "engine/interface/button.h"
#include "engine/interface/image.h"
#include "engine/interface/label.h"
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
#include "game/progression/item_info.h"
#include "game/progression/skill_table.h"

namespace Korvane {
using Multiplayer::ReadEnum;
using Multiplayer::ReadProperty;
using Multiplayer::RoomNameWidth;
using Multiplayer::ToDisplayName;

namespace {
constexpr Vec2 SquarePictureSize{50, 50}, WeaponPictureSize{150, 50};

using UpgradeTexts = decltype(I18N::LanguageScheme::CharacterUpgradeView);
/// In the order of `CharacterUpgradeLevelsOf`.
constexpr std::string UpgradeTexts::* UpgradeNames[] = {&UpgradeTexts::EnhanceHealth, &UpgradeTexts::EnhanceArmor,
                                                        &UpgradeTexts::Resistance, &UpgradeTexts::CriticalHit, &UpgradeTexts::Stamina};
using SkillTexts = decltype(I18N::LanguageScheme::skillsView);
/// Names of the skill groups, in the order of `SkillLevelsOf`.
constexpr std::string SkillTexts::* SkillNames[] = {
    &SkillTexts::physical,  &SkillTexts::combat,   &SkillTexts::defense,    &SkillTexts::luck,      &SkillTexts::avoidance,
    &SkillTexts::tactics,   &SkillTexts::commando, &SkillTexts::grenadier,  &SkillTexts::guerrilla, &SkillTexts::Armorer,
    &SkillTexts::Berserker, &SkillTexts::Medicine, &SkillTexts::Survivalism};

const auto& Texts() { return LanguageManager::Data().UserProfile; }

/// Returns the rounded number, or "0" if it isn't finite: other players' machines may publish any value.
std::string RoundedText(float number) { return GroupedNumber(std::llround(std::isfinite(number) ? number : 0)); }
std::string ValueLine(const std::string& name, const std::string& value)
{
    return FormatText("{0}: <color=#00FFC7>{1}</color>", name, value);
}
std::string LevelLine(const std::string& name, int level, int maxLevel)
{
    return FormatText("{0} <color=#00FFC7>({1}/{2})</color>", name, level, maxLevel);
}

struct LevelRow {
    std::string Name;
    int Level, MaxLevel;
};

/// Returns a line with the total level, then a line for each row.
std::string LevelList(const std::string& title, int totalLevel, const std::vector<LevelRow>& rows)
{
    std::string lines;
    int maxTotal = 0;
    for (const auto& row : rows) {
        lines += "\n" + LevelLine(row.Name, row.Level, row.MaxLevel);
        maxTotal += row.MaxLevel;
    }
    return LevelLine(title, totalLevel, maxTotal) + lines;
}

/// Returns the sum of the highest levels that the skills of a group can have.
int MaxLevelOfSkillGroup(size_t group)
{
    int sum = 0;
    for (const auto& skill : SkillGroups()[group].Skills)
        sum += SkillStepOf(skill.Skill).MaxLevelForSale();
    return sum;
}

/// Whether the profile contains this record at all. `result` is the prefix of its property keys: "BestVital" (highest maximum health) or
/// "BestDamage" (strongest hit).
bool HasBestResult(const PropertyTable& properties, const std::string& result)
{
    return ReadEnum<GameMode>(properties, result + "GameMode") != GameMode::None;
}

/// Returns two lines: the mode and the perk with which the player reached a best result. `result` is the prefix of its property keys:
/// "BestVital" (highest maximum health) or "BestDamage" (strongest hit).
std::string ModeAndPerkLines(const PropertyTable& properties, const std::string& result)
{
    const auto* mode = FindModeFacts(ReadEnum<GameMode>(properties, result + "GameMode"));
    const std::string modeName = mode ? *mode->Name : "";
    const auto perk = ReadEnum<PerkType>(properties, result + "Perk");
    const auto perkText = FormatText("{0} Lv{1} | T{2}", LanguageManager::GetPerkName(perk),
                                     ReadProperty<int>(properties, result + "Level"), ReadProperty<int>(properties, result + "Tier"));
    return ValueLine(Texts().GameMode, modeName) + "\n" + ValueLine(Texts().Perk, perkText);
}

/// Returns the weapon of the player's strongest hit, or `None` if the weapon isn't sold. Such a weapon has no name, for example a grenade
/// launcher that is built into a rifle.
Equipment BestDamageWeapon(const PropertyTable& properties)
{
    const auto weapon = ReadProperty<Equipment>(properties, "BestDamageWeapon");
    return IsSold(weapon) ? weapon : Equipment::None;
}

/// Returns the properties that the weapon had when the player made the strongest hit.
std::string BestDamageWeaponLines(const PropertyTable& properties)
{
    const auto read = [&](const std::string& key) { return ReadProperty<float>(properties, "BestDamageWeapon" + key); };
    const auto damage = RoundedText(read("Damage"));
    const auto range = RoundedText(read("Range")) + " " + Texts().Units;
    const auto penetration = NumberText(read("Penetration"));
    const float wholePercent = std::floor(read("PenetrationDamageFallOff") * 100);    // a weapon's upgrades can lead to fractions
    const auto fallOff = NumberText(wholePercent) + "%";
    const auto ammo = NumberText(read("CurrentAmmoInClip")) + " / " + NumberText(read("CurrentAmmo"));
    return ValueLine(Texts().WeaponDamage, damage) + "\n" + ValueLine(Texts().WeaponRange, range) + "\n" +
           ValueLine(Texts().WeaponPenetration, penetration) + ", " + ValueLine(Texts().WeaponPenetrationDamageFallOff, fallOff) + "\n" +
           ValueLine(Texts().WeaponAmmo, ammo);
}
}

void UserProfilePanel::Initialize()
{
    m_ExitUserProfilePanelButton->OnClick().Add(this, [this] {
        AudioManager::PlayCancelSound();
        Close();
    });
}

/// Shows the profile of a player in the room, as that player's machine has published it in `Properties`.
void UserProfilePanel::Open(const RoomPlayer& player) const
{
    const auto& properties = player.Properties;
    ShowNames(player);
    ShowTotals(properties);
    ShowHighestHealth(properties);
    ShowStrongestHit(properties);
    ShowLevels(player);
    m_OwnedText->SetText(ValueLine(Texts().OwnedWeaponsAndEquipment, std::to_string(ReadProperty<int>(properties, "OwnedEquipment"))));
    m_UserProfilePanel->SetActive(true);
}

/// Shows the player's role, ID and nickname. Ordinary players have no role, and some have no ID.
void UserProfilePanel::ShowNames(const RoomPlayer& player) const
{
    const auto role = Multiplayer::ClaimedTypeOf(player);
    const bool isDeveloper = role == PlayerType::Developer;
    m_PlayerTypeText->Object().SetActive(isDeveloper || role == PlayerType::TaskForce);
    m_PlayerTypeText->SetText(isDeveloper ? "[Official Developer Account]" : "[Task Force Member, Game Contributor]");
    m_PlayerTypeText->SetTint(Color::Hex(isDeveloper ? 0xFF4400 : 0x00CFFF));
    constexpr float MaxIdWidth = RoomNameWidth;    // IDs are longer than the names of players
    const auto id = ToDisplayName(ReadProperty<std::string>(player.Properties, "ID"), MaxIdWidth);
    const auto idLine = id.empty() ? "" : ValueLine(Texts().UserID, id) + "\n";
    m_UserIDAndNicknameText->SetText(idLine + ValueLine(Texts().UserNickname, Multiplayer::NameOf(player)));
}

void UserProfilePanel::ShowTotals(const PropertyTable& properties) const
{
    const auto countText = [&](const char* key) { return GroupedNumber(ReadProperty<int>(properties, key)); };
    m_TotalGamePlayAndTimeText->SetText(ValueLine(Texts().TotalMatchPlayed, countText("TotalGamePlayed")) + "\n" +
                                        ValueLine(Texts().TotalMultiplayerPlayed, countText("TotalMultiplayerPlayed")));
    m_TotalKillsText->SetText(ValueLine(Texts().TotalHumanKills, countText("TotalHumanKills")) + "\n" +
                              ValueLine(Texts().TotalZombieKills, countText("TotalZombieKills")));
}

void UserProfilePanel::ShowLevels(const RoomPlayer& player) const
{
    const auto& upgradeTexts = LanguageManager::Data().CharacterUpgradeView;
    const auto upgradeLevels = Multiplayer::CharacterUpgradeLevelsOf(player);
    std::vector<LevelRow> upgrades;
    for (size_t i = 0; i < upgradeLevels.size(); ++i)
        upgrades.push_back({upgradeTexts.*UpgradeNames[i], upgradeLevels[i], GameSettings::MaxCharacterUpgradeLevel});
    const int totalUpgradeLevel = ReadProperty<int>(player.Properties, "TotalCharacterUpgraded");
    m_CharacterUpgradesText->SetText(LevelList(Texts().CharacterUpgrades, totalUpgradeLevel, upgrades));

    const auto& skillTexts = LanguageManager::Data().skillsView;
    const auto skillLevels = Multiplayer::SkillLevelsOf(player);
    std::vector<LevelRow> skills;
    for (size_t i = 0; i < skillLevels.size(); ++i)
        skills.push_back({skillTexts.*SkillNames[i], skillLevels[i], MaxLevelOfSkillGroup(i)});
    const int totalSkillLevel = ReadProperty<int>(player.Properties, "TotalSkills");
    m_SkillsText->SetText(LevelList(Texts().Skills, totalSkillLevel, skills));
}

/// Shows the highest maximum health that the player has had in a match. Hides the details if there is no such record yet.
void UserProfilePanel::ShowHighestHealth(const PropertyTable& properties) const
{
    const auto value = RoundedText(ReadProperty<float>(properties, "BestVitalValue"));
    const bool hasResult = HasBestResult(properties, "BestVital");
    m_BestVitalText->SetText(ValueLine(Texts().BestVital, value + " " + Texts().HP));
    m_BestVitalPerkImage->Object().SetActive(hasResult);
    m_BestVitalDetailText->Object().SetActive(hasResult);
    if (!hasResult)
        return;
    m_BestVitalPerkImage->SetPicture(SpriteManager::GetPerkIcon(ReadEnum<PerkType>(properties, "BestVitalPerk")));
    m_BestVitalDetailText->SetText(
        FormatText("{0}\n<color=#00FFC7>{1}</color> {2}", ModeAndPerkLines(properties, "BestVital"), value, Texts().HP));
}

/// Shows the damage of the player's strongest hit and the weapon that made it. Hides the weapon if there is no hit yet.
void UserProfilePanel::ShowStrongestHit(const PropertyTable& properties) const
{
    const Equipment weapon = BestDamageWeapon(properties);
    const auto info = View::InfoOf(weapon);
    const bool hasResult = HasBestResult(properties, "BestDamage");
    m_BestDamageText->SetText(ValueLine(Texts().BestDamage, RoundedText(ReadProperty<float>(properties, "BestDamageValue"))));
    m_BestDamageImage->Object().SetActive(hasResult);
    m_BestDamageWeaponNameText->Object().SetActive(hasResult);
    m_BestDamageWeaponDetailText->Object().SetActive(hasResult);
    if (!hasResult)
        return;
    const bool isSquare = info.fitSprite.IsNone();
    m_BestDamageImage->Get<Area>()->SetSize(isSquare ? SquarePictureSize : WeaponPictureSize);
    m_BestDamageImage->SetPicture(info.sprite);
    m_BestDamageWeaponNameText->SetText(info.name);
    m_BestDamageWeaponDetailText->SetText(ModeAndPerkLines(properties, "BestDamage") + "\n" + BestDamageWeaponLines(properties));
}
}
