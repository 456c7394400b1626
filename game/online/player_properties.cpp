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
#include "game/online/room_rules.h"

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

struct SkillCategoryKey {
    const char* Key;
    SkillCategory Category;
};
/// "SkillsGuerilla" is misspelled, but must stay: other players' programs read this key.
constexpr SkillCategoryKey SkillCategories[] = {
    {"SkillsPhysical", SkillCategory::Physical},       {"SkillsCombat", SkillCategory::Combat},
    {"SkillsDefense", SkillCategory::Defense},         {"SkillsLuck", SkillCategory::Luck},
    {"SkillsAvoidance", SkillCategory::Avoidance},     {"SkillsTactics", SkillCategory::Tactics},
    {"SkillsCommando", SkillCategory::Commando},       {"SkillsGrenadier", SkillCategory::Grenadier},
    {"SkillsGuerilla", SkillCategory::Guerrilla},      {"SkillsArmorer", SkillCategory::Armorer},
    {"SkillsBerserker", SkillCategory::Berserker},     {"SkillsMedicine", SkillCategory::Medicine},
    {"SkillsSurvivalism", SkillCategory::Survivalism},
};

/// A skill whose own level is published, not only the sum for its category. The master needs the level to calculate the effects for all
/// players.
struct SharedSkill {
    const char* Key;
    Korvane::Skill Skill;
};
constexpr SharedSkill SharedSkills[] = {
    {"SkillLoadsOfMoney", Skill::LoadsOfMoney},
    {"SkillReinforcedObstacle", Skill::ReinforcedObstacle},
    {"SkillBunkerBuster", Skill::BunkerBuster},
};

class PropertyTableBuilder {
public:
    template <class T>
    void Add(const std::string& key, const T& value)
    {
        m_Properties.insert_or_assign(key, ToValue(value));
    }
    /// Like `Add`, but sends an empty text as an empty `Value`, which `ReadProperty` treats like a missing property.
    void AddText(const std::string& key, const std::string& text)
    {
        m_Properties.insert_or_assign(key, text.empty() ? Value() : Value(text));
    }
    PropertyTable Take() { return std::move(m_Properties); }

private:
    PropertyTable m_Properties;
};

/// Calls `visit` with the property key and the item of each slot.
template <class Loadout, class Visit>
void ForEachItem(Loadout& loadout, Visit visit)
{
    auto& weapons = loadout.Equipment;    // the two weapons and their gadgets
    visit("PrimaryWeapon", weapons.primaryWeapon);
    visit("PrimaryWeaponGadget1", weapons.primaryWeaponGadget1);
    visit("PrimaryWeaponGadget2", weapons.primaryWeaponGadget2);
    visit("PrimaryWeaponGadget3", weapons.primaryWeaponGadget3);
    visit("PrimaryWeaponGadget4", weapons.primaryWeaponGadget4);
    visit("SecondaryWeapon", weapons.secondaryWeapon);
    visit("SecondaryWeaponGadget1", weapons.secondaryWeaponGadget1);
    visit("SecondaryWeaponGadget2", weapons.secondaryWeaponGadget2);
    visit("SecondaryWeaponGadget3", weapons.secondaryWeaponGadget3);
    visit("SecondaryWeaponGadget4", weapons.secondaryWeaponGadget4);
    visit("CharacterGadget1", loadout.CharacterGadget1);
    visit("CharacterGadget2", loadout.CharacterGadget2);
    visit("CharacterGadget3", loadout.CharacterGadget3);
    visit("CharacterGadget4", loadout.CharacterGadget4);
    visit("DedicatedEquipment", loadout.DedicatedEquipment);
    visit("Hat", loadout.Hat);
    visit("Back", loadout.Back);
    visit("Grenade", loadout.Grenade);
    visit("HealItem", loadout.Med);
    visit("Armor", loadout.Armor);
}

std::string WeaponUpgradeKey(const std::string& slot, WeaponUpgradeType upgrade) { return slot + "Upgrade" + EnumName(upgrade); }

void AddLoadout(PropertyTableBuilder& table, const PlayerData& profile, const PerkEquipment& loadout)
{
    ForEachItem(loadout, [&](const char* key, Equipment item) { table.Add(key, item); });
    for (const auto upgrade : WeaponUpgradeTypes()) {
        table.Add(WeaponUpgradeKey("PrimaryWeapon", upgrade), profile.GetWeaponUpgradeLevel(loadout.Equipment.primaryWeapon, upgrade));
        table.Add(WeaponUpgradeKey("SecondaryWeapon", upgrade), profile.GetWeaponUpgradeLevel(loadout.Equipment.secondaryWeapon, upgrade));
    }
}

/// Adds the highest health (`vital`) and the highest damage that the player has ever reached, with the mode and the perk at that moment,
/// and for the damage also the weapon.
void AddBestResults(PropertyTableBuilder& table, const BestVital& vital, const BestDamage& damage)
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

/// Adds the level of each character upgrade, the sum of the skill levels in each category, and the totals of both.
void AddLevels(PropertyTableBuilder& table, PlayerData& profile)
{
    int totalUpgradeLevels = 0, totalSkillLevels = 0;
    for (const auto& [key, upgrade] : CharacterUpgrades) {
        const int level = profile.GetCharacterUpgrade(upgrade).Level;
        table.Add(key, level);
        totalUpgradeLevels += level;
    }
    for (const auto& [key, category] : SkillCategories) {
        const int levels = profile.GetSkillLevels(category);
        table.Add(key, levels);
        totalSkillLevels += levels;
    }
    table.Add("TotalCharacterUpgraded", totalUpgradeLevels);
    table.Add("TotalSkills", totalSkillLevels);
    // The master calculates the effects of these skills for all players.
    for (const auto& [key, skill] : SharedSkills)
        table.Add(key, profile.GetSkillLevel(skill));
}

/// Returns the id by which the other players in the room can report the local player.
std::string PublicUserId()
{
    const auto userId = SocialManager::GetUserID();
    const bool isRegistered = !userId.empty() && RoomServices::Instance().Authentication == MultiplayerAuthenticationMethod::Registration;
    if (isRegistered)
        return userId;    // chosen by the web service, and no secret
    // Any other id is secret, so the other players only get a digest of it. That of the machine's id needs a salt: without it, the digest
    // would be the beginning of `Device::IdForRoomServers`, which is secret, too.
    constexpr const char* Salt = "report ";
    const std::string secretId = userId.empty() ? Salt + Device::Id() : userId;
    constexpr size_t Length = 16;
    return Digest(secretId).substr(0, Length);
}

int ReadLevel(const RoomPlayer& player, const std::string& key)
{
    constexpr int MaxLevel = 100;
    return std::clamp(ReadProperty<int>(player.Properties, key), 0, MaxLevel);
}

template <class Keys>
std::vector<int> ReadLevels(const RoomPlayer& player, const Keys& keys)
{
    std::vector<int> levels;
    for (const auto& entry : keys)
        levels.push_back(ReadLevel(player, entry.Key));
    return levels;
}

// Players who haven't chosen a color wear these. There are as many as players in a room.
constexpr std::array<std::string_view, RoomRules::MaxRoomSize> DefaultColors = {GameSettings::PlayerDefaultColor, "#3BD4FF", "#E94AA5",
                                                                                "#D4D147"};
std::string_view g_ColorInRoom;    // the one that the local player wears; empty before `PickColorInRoom`

bool HasChosenColor()
{
    // `ColorChosen` is for players who have chosen the default color. It is only stored on the machine where they chose it.
    return PrefsData::ColorChosen.Get() || PlayerDataManager::SavedData().playerColor != GameSettings::PlayerDefaultColor;
}
}

/// Returns the properties of the local player that the other machines in the room can read.
PropertyTable MultiplayerManager::CreatePlayerData()
{
    auto& profile = PlayerDataManager::SavedData();
    const auto& perk = PlayerDataManager::ActivePerk();
    PropertyTableBuilder table;
    table.Add("PlayerType", static_cast<uint8_t>(profile.PlayerType));
    table.Add("PerkType", perk.perkType);
    table.Add("PerkLevel", static_cast<uint8_t>(perk.level));
    table.Add("PerkTier", static_cast<uint8_t>(perk.tier));
    AddLevels(table, profile);
    AddLoadout(table, profile, profile.GetPerkEquipment(perk.perkType));
    table.AddText("PlayerColor", HasChosenColor() ? profile.playerColor : std::string(g_ColorInRoom));
    table.Add("HasChosenColor", HasChosenColor());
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

PlayerType ClaimedTypeOf(const RoomPlayer& player)
{
    return static_cast<PlayerType>(ReadProperty<uint8_t>(player.Properties, "PlayerType"));
}

/// Returns the loadout that the player has published. Items that can't be bought are left out, and invalid weapons are replaced by a
/// pistol.
PerkEquipment LoadoutOf(const RoomPlayer& player)
{
    PerkEquipment loadout;
    loadout.PerkType = ReadEnum(player.Properties, "PerkType", PerkType::Rifleman);
    ForEachItem(loadout, [&](const char* key, Equipment& item) {
        const auto published = ReadProperty<Equipment>(player.Properties, key);
        item = IsSold(published) ? published : Equipment::None;
    });
    for (auto* weapon : {&loadout.Equipment.primaryWeapon, &loadout.Equipment.secondaryWeapon}) {
        const bool isWeapon = FindItem(*weapon)->Kind == ItemKind::Weapon;    // false for `None`, too
        if (!isWeapon)
            *weapon = Equipment::Weapon_Glock17;
    }
    return loadout;
}

std::string ColorOf(const RoomPlayer& player)
{
    const auto color = ReadProperty<std::string>(player.Properties, "PlayerColor");
    if (GameSettings::ColorOrDefault(color) == color)
        return color;
    return std::string(DefaultColors[static_cast<size_t>(player.Number - 1) % DefaultColors.size()]);    // the player has published none
}

void PickColorInRoom()
{
    const auto& client = RoomClient::Main();
    const auto isFree = [&](std::string_view color) {
        return std::ranges::none_of(client.Players(), [&](const RoomPlayer& player) {
            return player.Number != client.LocalPlayer().Number && ColorOf(player) == color;
        });
    };
    const auto free = std::ranges::find_if(DefaultColors, isFree);
    g_ColorInRoom = free == DefaultColors.end() ? DefaultColors.front() : *free;
}

bool MustLeaveColor()
{
    const auto& client = RoomClient::Main();
    const auto& player = client.LocalPlayer();
    return !HasChosenColor() && std::ranges::any_of(client.Players(), [&](const RoomPlayer& other) {
        const bool hasPriority = other.Number < player.Number || ReadProperty<bool>(other.Properties, "HasChosenColor");
        return hasPriority && ColorOf(other) == ColorOf(player);
    });
}

std::string OwnColor()
{
    return MultiplayerManager::IsMultiplayer() ? ColorOf(RoomClient::Main().LocalPlayer()) : PlayerDataManager::SavedData().playerColor;
}

std::vector<WeaponUpgrade> WeaponUpgradesOf(const RoomPlayer& player, const std::string& slot)
{
    std::vector<WeaponUpgrade> upgrades;
    for (const auto upgrade : WeaponUpgradeTypes())
        upgrades.push_back({upgrade, ReadLevel(player, WeaponUpgradeKey(slot, upgrade))});
    return upgrades;
}

std::vector<int> CharacterUpgradeLevelsOf(const RoomPlayer& player) { return ReadLevels(player, CharacterUpgrades); }
std::vector<int> SkillLevelsOf(const RoomPlayer& player) { return ReadLevels(player, SkillCategories); }

std::vector<SkillData> SharedSkillsOf(const RoomPlayer& player)
{
    std::vector<SkillData> skills;
    for (const auto& [key, skill] : SharedSkills)
        skills.push_back({skill, std::clamp(ReadProperty<int>(player.Properties, key), 0, GameSettings::MaxSkillLevel)});
    return skills;
}
}
