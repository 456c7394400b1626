#include "game/online/player_properties.h"

#include "engine/core/enum_name.h"
#include "engine/platform/device.h"
#include "engine/room/room_client.h"
#include "engine/storage/digest.h"
#include "game/equipment/item_table.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/frame/prefs_data.h"
#include "game/frame/room_services.h"
#include "game/frame/social_manager.h"
#include "game/kinds/items.h"
#include "game/online/multiplayer_manager.h"
#include "game/online/properties.h"

// What a player publishes of himself in a room, and how the others read it.

namespace Korvane::Multiplayer {
namespace {
struct CharacterUpgradeKey {
    const char* Key;
    CharacterUpgradeType Type;
};
constexpr CharacterUpgradeKey CharacterUpgrades[] = {
    {"CharacterUpgradeHealthLevel", CharacterUpgradeType::EnhanceHealth},
    {"CharacterUpgradeArmorLevel", CharacterUpgradeType::EnhanceArmor},
    {"CharacterUpgradeResistanceLevel", CharacterUpgradeType::GlobalDamageResistance},
    {"CharacterUpgradeCriticalLevel", CharacterUpgradeType::CriticalHit},
    {"CharacterUpgradeStaminaLevel", CharacterUpgradeType::Stamina},
};

struct SkillKey {
    const char* Key;
    SkillCategory Category;
};
/// "SkillsGuerilla" stays misspelled, since friends with other versions of the game read it.
constexpr SkillKey Skills[] = {
    {"SkillsPhysical", SkillCategory::Physical},       {"SkillsCombat", SkillCategory::Combat},
    {"SkillsDefense", SkillCategory::Defense},         {"SkillsLuck", SkillCategory::Luck},
    {"SkillsAvoidance", SkillCategory::Avoidance},     {"SkillsTactics", SkillCategory::Tactics},
    {"SkillsCommando", SkillCategory::Commando},       {"SkillsGrenadier", SkillCategory::Grenadier},
    {"SkillsGuerilla", SkillCategory::Guerrilla},      {"SkillsArmorer", SkillCategory::Armorer},
    {"SkillsBerserker", SkillCategory::Berserker},     {"SkillsMedicine", SkillCategory::Medicine},
    {"SkillsSurvivalism", SkillCategory::Survivalism},
};

struct SharedSkill {
    const char* Key;
    Korvane::Skill Skill;
};
constexpr SharedSkill SharedSkills[] = {
    {"SkillLoadsOfMoney", Skill::LoadsOfMoney},
    {"SkillReinforcedObstacle", Skill::ReinforcedObstacle},
    {"SkillBunkerBuster", Skill::BunkerBuster},
};

class Table {
public:
    template <class T>
    void Add(const std::string& key, const T& value)
    {
        m_Properties.insert_or_assign(key, ToValue(value));
    }
    /// Nothing stands for an empty text.
    void AddText(const std::string& key, const std::string& text)
    {
        m_Properties.insert_or_assign(key, text.empty() ? Value() : Value(text));
    }
    PropertyTable Take() { return std::move(m_Properties); }

private:
    PropertyTable m_Properties;
};

/// All that somebody carries and shows, with its keys.
template <class Loadout, class Use>
void ForEachItem(Loadout& loadout, Use use)
{
    auto& weapons = loadout.Equipment;
    use("PrimaryWeapon", weapons.primaryWeapon);
    use("PrimaryWeaponGadget1", weapons.primaryWeaponGadget1);
    use("PrimaryWeaponGadget2", weapons.primaryWeaponGadget2);
    use("PrimaryWeaponGadget3", weapons.primaryWeaponGadget3);
    use("PrimaryWeaponGadget4", weapons.primaryWeaponGadget4);
    use("SecondaryWeapon", weapons.secondaryWeapon);
    use("SecondaryWeaponGadget1", weapons.secondaryWeaponGadget1);
    use("SecondaryWeaponGadget2", weapons.secondaryWeaponGadget2);
    use("SecondaryWeaponGadget3", weapons.secondaryWeaponGadget3);
    use("SecondaryWeaponGadget4", weapons.secondaryWeaponGadget4);
    use("CharacterGadget1", loadout.CharacterGadget1);
    use("CharacterGadget2", loadout.CharacterGadget2);
    use("CharacterGadget3", loadout.CharacterGadget3);
    use("CharacterGadget4", loadout.CharacterGadget4);
    use("DedicatedEquipment", loadout.DedicatedEquipment);
    use("Hat", loadout.Hat);
    use("Back", loadout.Back);
    use("Grenade", loadout.Grenade);
    use("HealItem", loadout.Med);
    use("Armor", loadout.Armor);
}

std::string KeyOf(const std::string& weapon, WeaponUpgradeType upgrade) { return weapon + "Upgrade" + EnumName(upgrade); }

void AddLoadout(Table& table, const PlayerData& profile, const PerkEquipment& loadout)
{
    ForEachItem(loadout, [&](const char* key, Equipment item) { table.Add(key, item); });
    for (const auto upgrade : WeaponUpgradeTypes()) {
        table.Add(KeyOf("PrimaryWeapon", upgrade), profile.GetWeaponUpgradeLevel(loadout.Equipment.primaryWeapon, upgrade));
        table.Add(KeyOf("SecondaryWeapon", upgrade), profile.GetWeaponUpgradeLevel(loadout.Equipment.secondaryWeapon, upgrade));
    }
}

void AddBestResults(Table& table, const BestVital& vital, const BestDamage& damage)
{
    table.Add("BestVitalValue", vital.Value);
    table.Add("BestVitalGameMode", vital.GameMode);
    table.Add("BestVitalPerk", vital.Perk);
    table.Add("BestVitalLevel", vital.Level);
    table.Add("BestVitalTier", vital.Tier);
    table.Add("BestDamageValue", damage.Value);
    table.Add("BestDamageGameMode", damage.GameMode);
    table.Add("BestDamagePerk", damage.Perk);
    table.Add("BestDamageLevel", damage.Level);
    table.Add("BestDamageTier", damage.Tier);
    table.Add("BestDamageWeapon", damage.Weapon);
    table.Add("BestDamageWeaponDamage", damage.WeaponDamage);
    table.Add("BestDamageWeaponRange", damage.WeaponRange);
    table.Add("BestDamageWeaponPenetration", damage.WeaponPenetration);
    table.Add("BestDamageWeaponPenetrationDamageFallOff", damage.WeaponPenetrationDamageFallOff);
    table.Add("BestDamageWeaponCurrentAmmoInClip", damage.WeaponCurrentAmmoInClip);
    table.Add("BestDamageWeaponCurrentAmmo", damage.WeaponCurrentAmmo);
}

void AddLevels(Table& table, PlayerData& profile)
{
    int upgraded = 0, skills = 0;
    for (const auto& [key, type] : CharacterUpgrades) {
        const int level = profile.GetCharacterUpgrade(type).Level;
        table.Add(key, level);
        upgraded += level;
    }
    for (const auto& [key, category] : Skills) {
        const int levels = profile.GetSkillLevels(category);
        table.Add(key, levels);
        skills += levels;
    }
    for (const auto& [key, skill] : SharedSkills)
        table.Add(key, profile.GetSkillLevel(skill));
    table.Add("TotalCharacterUpgraded", upgraded);
    table.Add("TotalSkills", skills);
}

/// For reports. What the games service calls him may hold his machine's id, with which others could pass for him. Without an
/// account, his machine stands for him, by a mark that no ban knows.
std::string PublicUserId()
{
    const auto id = SocialManager::GetUserID();
    const bool isOwnAccount = RoomServices::Instance().Authentication == MultiplayerAuthenticationMethod::Registration;
    return isOwnAccount && !id.empty() ? id : Digest(id.empty() ? "report " + Device::Id() : id).substr(0, 16);
}

int LevelOf(const RoomPlayer& player, const std::string& key)
{
    constexpr int Most = 100;
    return std::clamp(ReadProperty<int>(player.Properties, key), 0, Most);
}

template <class Keys>
std::vector<int> LevelsOf(const RoomPlayer& player, const Keys& keys)
{
    std::vector<int> levels;
    for (const auto& entry : keys)
        levels.push_back(LevelOf(player, entry.Key));
    return levels;
}

/// Empty if he hasn't chosen any.
std::string ChosenColor(const RoomPlayer& player)
{
    const auto color = ReadProperty<std::string>(player.Properties, "PlayerColor");
    return GameSettings::KnownColor(color) == color ? color : "";
}
}

PropertyTable MultiplayerManager::CreatePlayerData()
{
    auto& profile = PlayerDataManager::SavedData();
    const auto& perk = PlayerDataManager::ActivePerk();
    Table table;
    table.Add("PlayerType", static_cast<uint8_t>(profile.PlayerType));
    table.Add("PerkType", perk.perkType);
    table.Add("PerkLevel", static_cast<uint8_t>(perk.level));
    table.Add("PerkTier", static_cast<uint8_t>(perk.tier));
    AddLevels(table, profile);
    AddLoadout(table, profile, profile.GetPerkEquipment(perk.perkType));
    const bool hasChosen = PrefsData::ColorChosen.Get() || profile.playerColor != GameSettings::PlayerDefaultColor;
    table.AddText("PlayerColor", hasChosen ? profile.playerColor : "");
    table.Add("TotalGamePlayed", profile.totalGamePlayed);
    table.Add("TotalMultiplayerPlayed", profile.TotalMultiplayerPlayed);
    table.Add("TotalHumanKills", profile.totalHumanKills);
    table.Add("TotalZombieKills", profile.totalZombieKills);
    AddBestResults(table, profile.Analytics.BestVital, profile.Analytics.BestDamage);
    table.Add("OwnedEquipment", static_cast<int>(profile.ownedEquipment.size()));
    table.Add("Ready", ReadyToPlay);
    table.Add("IsChangingEquipment", IsChangingEquipment);
    table.AddText("ID", PublicUserId());
    table.Add("Ping", RoomClient::Main().Ping());
    return table.Take();
}

PlayerType RoleOf(const RoomPlayer& player) { return static_cast<PlayerType>(ReadProperty<uint8_t>(player.Properties, "PlayerType")); }

PerkEquipment LoadoutOf(const RoomPlayer& player)
{
    PerkEquipment loadout;
    loadout.PerkType = ReadEnum(player.Properties, "PerkType", PerkType::Rifleman);
    ForEachItem(loadout, [&](const char* key, Equipment& item) {
        const auto published = ReadProperty<Equipment>(player.Properties, key);
        item = FindItem(published) ? published : Equipment::None;
    });
    for (auto* weapon : {&loadout.Equipment.primaryWeapon, &loadout.Equipment.secondaryWeapon}) {
        if (!FindItem(*weapon) || FindItem(*weapon)->Kind != ItemKind::Weapon)
            *weapon = Equipment::Weapon_Glock17;
    }
    return loadout;
}

std::string ColorOf(const RoomPlayer& player)
{
    constexpr std::string_view undecided[] = {GameSettings::PlayerDefaultColor, "#3BD4FF", "#E94AA5", "#D4D147"};
    if (const auto color = ChosenColor(player); !color.empty())
        return color;
    const auto before = std::ranges::count_if(
        RoomClient::Main().Players(), [&](const RoomPlayer& other) { return other.Number < player.Number && ChosenColor(other).empty(); });
    return std::string(undecided[static_cast<size_t>(before) % std::size(undecided)]);
}

std::string OwnColor()
{
    return MultiplayerManager::IsMultiplayer() ? ColorOf(RoomClient::Main().LocalPlayer()) : PlayerDataManager::SavedData().playerColor;
}

std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& weapon)
{
    std::vector<WeaponUpgrade> upgrades;
    for (const auto upgrade : WeaponUpgradeTypes())
        upgrades.push_back({upgrade, LevelOf(player, KeyOf(weapon, upgrade))});
    return upgrades;
}

std::vector<int> CharacterUpgradesOf(const RoomPlayer& player) { return LevelsOf(player, CharacterUpgrades); }
std::vector<int> SkillsOf(const RoomPlayer& player) { return LevelsOf(player, Skills); }

std::vector<SkillData> SharedSkillsOf(const RoomPlayer& player)
{
    std::vector<SkillData> skills;
    for (const auto& [key, skill] : SharedSkills)
        skills.push_back({skill, std::clamp(ReadProperty<int>(player.Properties, key), 0, GameSettings::MaxSkillLevel)});
    return skills;
}
}
