#include "game/frame/player_data_manager.h"

#include "engine/core/enum_name.h"
#include "engine/core/time.h"
#include "engine/storage/preferences.h"
#include "game/equipment/item_table.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/frame/local_time.h"
#include "game/frame/prefs_data.h"
#include "game/kinds/content.h"
#include "game/kinds/items.h"

namespace Korvane {
namespace {
constexpr const char* RegionMigrationKey = "prefs_migration_region_1";

/// An item that every player owns, and the perk whose special gear it is.
struct StartingGear {
    Equipment Item;
    PerkType Perk;
};
constexpr StartingGear DedicatedGear[] = {{Equipment::Weapon_SentryGun, PerkType::Technician},
                                          {Equipment::Shield_BallisticShield, PerkType::Shield},
                                          {Equipment::Ally_Rifleman, PerkType::FieldOfficer}};

/// Removes items that this version of the game doesn't know, since a newer version may have stored them. `RemoveMisplacedItems` does this
/// for weapons and their gadgets.
void RemoveUnknownItems(PerkEquipment& loadout)
{
    for (auto* item :
         {&loadout.CharacterGadget1, &loadout.CharacterGadget2, &loadout.CharacterGadget3, &loadout.CharacterGadget4, &loadout.Armor,
          &loadout.Med, &loadout.Grenade, &loadout.Hat, &loadout.Back, &loadout.Emotes, &loadout.DedicatedEquipment}) {
        if (!FindItem(*item))
            *item = Equipment::None;
    }
}

/// Leaves only weapons in the slots for weapons, and only gadgets in the slots for gadgets. A damaged or edited profile may contain other
/// or unknown items there.
void RemoveMisplacedItems(WeaponEquipment& weapons)
{
    const auto keepOnly = [](ItemKind kind, std::initializer_list<Equipment*> slots) {
        for (auto* slot : slots) {
            const auto* item = FindItem(*slot);
            if (!item || item->Kind != kind)
                *slot = Equipment::None;
        }
    };
    keepOnly(ItemKind::Weapon, {&weapons.primaryWeapon, &weapons.secondaryWeapon});
    keepOnly(ItemKind::WeaponGadget, {&weapons.primaryWeaponGadget1, &weapons.primaryWeaponGadget2, &weapons.primaryWeaponGadget3,
                                      &weapons.primaryWeaponGadget4, &weapons.secondaryWeaponGadget1, &weapons.secondaryWeaponGadget2,
                                      &weapons.secondaryWeaponGadget3, &weapons.secondaryWeaponGadget4});
}

/// Replaces items and colors that this version of the game can't use.
void ReplaceInvalidValues(PlayerData& data)
{
    for (auto& loadout : data.perkEquipment) {
        RemoveUnknownItems(loadout);
        RemoveMisplacedItems(loadout.Equipment);
        const auto defaults = PlayerDataManager::CreatePerkEquipment(loadout.PerkType).Equipment;
        if (loadout.Equipment.primaryWeapon == Equipment::None)
            loadout.Equipment.primaryWeapon = defaults.primaryWeapon;
        if (loadout.Equipment.secondaryWeapon == Equipment::None)
            loadout.Equipment.secondaryWeapon = defaults.secondaryWeapon;
    }
    data.playerColor = GameSettings::ColorOrDefault(data.playerColor);
}

void AddMissingPerks(PlayerData& data)
{
    for (const auto perk : EnumValues<PerkType>()) {
        if (!data.HasPerk(perk))
            data.perks.push_back({perk});
        if (!data.HasPerkEquipment(perk))
            data.perkEquipment.push_back(PlayerDataManager::CreatePerkEquipment(perk));
    }
}

/// Returns whether the item was missing.
bool AddIfMissing(PlayerData& data, Equipment item)
{
    if (data.HasEquipment(item))
        return false;
    data.AddEquipment(item);
    return true;
}

/// Adds the items that every player must own and the profile lacks. A bandage, grenade or perk's gear that is new to the profile also
/// replaces the item in the same slot of the loadouts.
void AddStartingItems(PlayerData& data)
{
    AddIfMissing(data, Equipment::Weapon_VZ61);
    const bool wasBandageAdded = AddIfMissing(data, Equipment::Med_Bandage);
    const bool wasGrenadeAdded = AddIfMissing(data, Equipment::Grenade_Frag);
    for (auto& loadout : data.perkEquipment) {
        if (wasBandageAdded || loadout.Med == Equipment::None)
            loadout.Med = Equipment::Med_Bandage;
        if (wasGrenadeAdded || loadout.Grenade == Equipment::None)
            loadout.Grenade = Equipment::Grenade_Frag;
    }
    for (const auto& gear : DedicatedGear) {
        const bool wasGearAdded = AddIfMissing(data, gear.Item);
        if (wasGearAdded)
            data.GetPerkEquipment(gear.Perk).DedicatedEquipment = gear.Item;
    }
}

/// Adds the upgrades of weapons and of the character that the profile lacks, at level 0.
void AddMissingUpgrades(PlayerData& data)
{
    for (auto& group : data.weaponUpgrades)
        group.AddMissing();
    for (const auto type : EnumValues<CharacterUpgradeType>()) {
        if (type != CharacterUpgradeType::None && !data.HasCharacterUpgrade(type))
            data.characterUpgrades.push_back({type, 0});
    }
}

void MoveCounter(int& from, int& to)
{
    if (from <= 0)
        return;
    to += from;
    from = 0;
}

/// Moves the counters of an old profile to `Analytics`. Deletes the record of the strongest hit if an old version has stored it.
void UpdateStatistics(PlayerData& data)
{
    MoveCounter(data.WatchCashAds, data.Analytics.WatchCashAds);
    MoveCounter(data.WatchGoldAds, data.Analytics.WatchGoldAds);
    MoveCounter(data.WatchRewardIncreaseAds, data.Analytics.WatchRewardIncreaseAds);
    const bool isOldRecord = data.Analytics.BestDamage.SchemeVersion == 0;    // also true for an empty record, which stays empty
    if (isOldRecord)
        data.Analytics.BestDamage = {};
}
}

void PlayerDataManager::OnSetUp()
{
    m_Record.Open();
    Log::Line("Data Loaded from Disk.");
}

void PlayerDataManager::OnDestroy() { GlobalData::ActivePerk.reset(); }

PerkEquipment PlayerDataManager::CreatePerkEquipment(PerkType perk)
{
    PerkEquipment loadout;
    loadout.PerkType = perk;
    loadout.Equipment.primaryWeapon = Equipment::Weapon_VZ61;
    loadout.Equipment.secondaryWeapon = Equipment::Weapon_Glock17;
    return loadout;
}

PlayerData PlayerDataManager::CreateNewPlayerData()
{
    PlayerData data;
    data.ownedEquipment = {Equipment::Weapon_VZ61, Equipment::Weapon_Glock17, Equipment::Med_Bandage};
    for (const auto perk : EnumValues<PerkType>()) {
        data.perks.push_back({perk});
        data.perkEquipment.push_back(CreatePerkEquipment(perk));
    }
    // `AddMissingUpgrades` adds the newer upgrades, to new profiles as well as to old ones.
    data.characterUpgrades = {{CharacterUpgradeType::EnhanceHealth, 0}, {CharacterUpgradeType::EnhanceArmor, 0}};
    data.playerColor = GameSettings::PlayerDefaultColor;
    return data;
}

PerkData& PlayerDataManager::ActivePerk() { return SavedData().GetPerkData(*GlobalData::ActivePerk); }

void PlayerDataManager::Save()
{
    SaveLocally();
    if (CloudDataManager::HasInstance())
        CloudDataManager::Save();
}

/// Saves the profile on the disk, but not in the cloud.
void PlayerDataManager::SaveLocally()
{
    auto& data = SavedData();
    // `totalPlayTime` isn't the time that was played: each save adds all seconds since the start of the program. It only grows, so of two
    // copies of a profile, the one with the larger number is newer.
    const auto secondsSinceStart = static_cast<float>(Time::RealNow());    // rounded, as in the profiles of older versions
    data.totalPlayTime += secondsSinceStart;
    data.lastUpdatedTime = LocalTime::Serialized(Time::UnixSeconds());
    m_Record.Save();
    m_OnSaved.Raise();
}

void PlayerDataManager::UpdateUserHistory()
{
    auto& data = SavedData();
    ++data.TotalGameLaunched;
    if (data.FirstLaunchedTime.empty())
        data.FirstLaunchedTime = LocalTime::UtcText(Time::UnixSeconds());
}

void PlayerDataManager::Migrate()
{
    auto& data = SavedData();
    AddMissingPerks(data);
    ReplaceInvalidValues(data);
    if (data.playableContent.IsUnlocked(Content::HardDifficulty))    // a player who has the hard difficulty must also have the normal one
        data.playableContent.Unlock(Content::NormalDifficulty);
    data.playableContent.UnlockInitialModes();
    AddStartingItems(data);
    AddMissingUpgrades(data);
    UpdateStatistics(data);
    const bool wasRegionReset = Preferences::Has(RegionMigrationKey);
    if (!wasRegionReset) {    // once on each machine, replaces the region that an old version of the game has stored
        PrefsData::PreferredRegion.Set(Multiplayer::Region::Automatic);
        Preferences::SetInt(RegionMigrationKey, 1);
    }
    const auto perk = GlobalData::GetCurrentPerkType();
    const bool isKnown = data.HasPerk(perk);    // false if only another version of the game has this perk
    GlobalData::ActivePerk = isKnown ? perk : PerkType::Gunslinger;
}
}
