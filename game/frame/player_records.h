#pragma once

#include "engine/storage/record.h"
#include "game/kinds/equipment.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/perk_type.h"
#include "game/kinds/skill.h"
#include "game/kinds/weapon_upgrade_type.h"

// The parts of a saved profile. Their members have the names under which they are stored.

namespace Korvane {
/// The player's role, which the web service assigns.
enum class PlayerType : int32_t { User = 0, TaskForce, Developer };

/// The player's strongest hit so far, with the weapon and the perk of that moment.
struct BestDamage {
    int SchemeVersion = 0;    // version of this record; `PlayerDataManager::Migrate` deletes records of version 0
    float Value = 0;
    Korvane::GameMode GameMode{};
    Korvane::Equipment Weapon{};
    float WeaponDamage = 0, WeaponRange = 0, WeaponFireRate = 0, WeaponPenetration = 0, WeaponPenetrationDamageFallOff = 0;
    float WeaponCurrentAmmoInClip = 0, WeaponCurrentAmmo = 0;
    Korvane::PerkType Perk = Korvane::PerkType::Gunslinger;
    int Level = 0, Tier = 0;

    static constexpr auto Fields = FieldTable(
        Field{"SchemeVersion", &BestDamage::SchemeVersion}, Field{"Value", &BestDamage::Value}, Field{"GameMode", &BestDamage::GameMode},
        Field{"Weapon", &BestDamage::Weapon}, Field{"WeaponDamage", &BestDamage::WeaponDamage},
        Field{"WeaponRange", &BestDamage::WeaponRange}, Field{"WeaponFireRate", &BestDamage::WeaponFireRate},
        Field{"WeaponPenetration", &BestDamage::WeaponPenetration},
        Field{"WeaponPenetrationDamageFallOff", &BestDamage::WeaponPenetrationDamageFallOff},
        Field{"WeaponCurrentAmmoInClip", &BestDamage::WeaponCurrentAmmoInClip}, Field{"WeaponCurrentAmmo", &BestDamage::WeaponCurrentAmmo},
        Field{"Perk", &BestDamage::Perk}, Field{"Level", &BestDamage::Level}, Field{"Tier", &BestDamage::Tier});
};

/// The highest maximum health that the player has had in a match so far.
struct BestVital {
    float Value = 0;
    Korvane::GameMode GameMode{};
    Korvane::PerkType Perk = Korvane::PerkType::Gunslinger;
    int Level = 0, Tier = 0;

    static constexpr auto Fields =
        FieldTable(Field{"Value", &BestVital::Value}, Field{"GameMode", &BestVital::GameMode}, Field{"Perk", &BestVital::Perk},
                   Field{"Level", &BestVital::Level}, Field{"Tier", &BestVital::Tier});
};

struct PlayerDataAnalytics {
    int WatchCashAds = 0, WatchGoldAds = 0, WatchRewardIncreaseAds = 0;
    Korvane::BestDamage BestDamage;
    Korvane::BestVital BestVital;

    static constexpr auto Fields =
        FieldTable(Field{"WatchCashAds", &PlayerDataAnalytics::WatchCashAds}, Field{"WatchGoldAds", &PlayerDataAnalytics::WatchGoldAds},
                   Field{"WatchRewardIncreaseAds", &PlayerDataAnalytics::WatchRewardIncreaseAds},
                   Field{"BestDamage", &PlayerDataAnalytics::BestDamage}, Field{"BestVital", &PlayerDataAnalytics::BestVital});
};
}

namespace Korvane::GameEvents {
/// The number in each name is how many souls the player has to collect.
enum class HalloweenQuestType : int32_t {
    CollectSouls5 = 0,
    CollectSouls10,
    CollectSouls25,
    CollectSouls50,
    CollectSouls100,
    CollectSouls200,
    CollectSouls300,
    CollectSouls400,
    CollectSouls500,
    CollectSouls600
};
}

namespace Korvane {
/// What the player gathered in the seasonal events of one year.
struct GameEventData {
    struct DailyCollectedGiftsData {
        int Day = 0, CollectedGifts = 0;
        static constexpr auto Fields =
            FieldTable(Field{"Day", &DailyCollectedGiftsData::Day}, Field{"CollectedGifts", &DailyCollectedGiftsData::CollectedGifts});
    };
    struct ChristmasData {
        int CollectedGifts = 0;                                      // those that the player hasn't opened yet
        std::vector<DailyCollectedGiftsData> DailyCollectedGifts;    // its key in profiles has to stay misspelled

        DailyCollectedGiftsData& GetDailyCollectedGifts(int day);
        void AddDailyCollectedGifts(int day, int count) { GetDailyCollectedGifts(day).CollectedGifts += count; }
        static constexpr auto Fields = FieldTable(Field{"CollectedGifts", &ChristmasData::CollectedGifts},
                                                  Field{"DailyCollectedGiftDatasList", &ChristmasData::DailyCollectedGifts});
    };
    struct HalloweenData {
        int CollectedSouls = 0, KilledHalloweenKnights = 0;
        std::vector<GameEvents::HalloweenQuestType> RewardedQuests;

        bool IsRewardedQuest(GameEvents::HalloweenQuestType quest) const;
        /// Marks the quest as rewarded. Returns false if it was marked before.
        bool SetQuestRewarded(GameEvents::HalloweenQuestType quest);
        static constexpr auto Fields = FieldTable(Field{"CollectedSouls", &HalloweenData::CollectedSouls},
                                                  Field{"KilledHalloweenKnights", &HalloweenData::KilledHalloweenKnights},
                                                  Field{"RewardedQuests", &HalloweenData::RewardedQuests});
    };

    int Year = 0;
    ChristmasData Christmas;
    HalloweenData Halloween;
    static constexpr auto Fields = FieldTable(Field{"Year", &GameEventData::Year}, Field{"Christmas", &GameEventData::Christmas},
                                              Field{"Halloween", &GameEventData::Halloween});
};

enum class GameEventType : int32_t { Christmas = 0, Halloween };

struct ReceivedGameEventReward {
    Korvane::GameEventType GameEventType = Korvane::GameEventType::Christmas;
    int Year = 0;
    bool operator==(const ReceivedGameEventReward&) const = default;
    static constexpr auto Fields =
        FieldTable(Field{"GameEventType", &ReceivedGameEventReward::GameEventType}, Field{"Year", &ReceivedGameEventReward::Year});
};

enum class CharacterUpgradeType : int32_t { None = 0, EnhanceHealth, EnhanceArmor, GlobalDamageResistance, CriticalHit, Stamina };

struct CharacterUpgrade {
    CharacterUpgradeType UpgradeType = CharacterUpgradeType::None;
    int Level = 0;
    static constexpr auto Fields =
        FieldTable(Field{"UpgradeType", &CharacterUpgrade::UpgradeType}, Field{"Level", &CharacterUpgrade::Level});
};

struct WeaponUpgrade {
    WeaponUpgradeType UpgradeType = WeaponUpgradeType::None;
    int Level = 0;
    static constexpr auto Fields = FieldTable(Field{"UpgradeType", &WeaponUpgrade::UpgradeType}, Field{"Level", &WeaponUpgrade::Level});
};

/// Returns all upgrades, in the order in which the game lists them.
const std::vector<WeaponUpgradeType>& WeaponUpgradeTypes();

/// The upgrades of one weapon.
struct WeaponUpgradeGroup {
    Korvane::Equipment Equipment{};
    std::vector<WeaponUpgrade> Upgrades;
    bool HasUpgrade(WeaponUpgradeType type) const;
    /// Adds the upgrades that the group lacks, at level 0. Groups of older versions lack the newer upgrades.
    void AddMissing();
    static constexpr auto Fields =
        FieldTable(Field{"Equipment", &WeaponUpgradeGroup::Equipment}, Field{"Upgrades", &WeaponUpgradeGroup::Upgrades});
};

/// The two weapons of a loadout, with their gadgets.
struct WeaponEquipment {
    using Item = Korvane::Equipment;
    Item primaryWeapon{}, primaryWeaponGadget1{}, primaryWeaponGadget2{}, primaryWeaponGadget3{}, primaryWeaponGadget4{};
    Item secondaryWeapon{}, secondaryWeaponGadget1{}, secondaryWeaponGadget2{}, secondaryWeaponGadget3{}, secondaryWeaponGadget4{};
    static constexpr auto Fields = FieldTable(
        Field{"primaryWeapon", &WeaponEquipment::primaryWeapon}, Field{"primaryWeaponGadget1", &WeaponEquipment::primaryWeaponGadget1},
        Field{"primaryWeaponGadget2", &WeaponEquipment::primaryWeaponGadget2},
        Field{"primaryWeaponGadget3", &WeaponEquipment::primaryWeaponGadget3},
        Field{"primaryWeaponGadget4", &WeaponEquipment::primaryWeaponGadget4}, Field{"secondaryWeapon", &WeaponEquipment::secondaryWeapon},
        Field{"secondaryWeaponGadget1", &WeaponEquipment::secondaryWeaponGadget1},
        Field{"secondaryWeaponGadget2", &WeaponEquipment::secondaryWeaponGadget2},
        Field{"secondaryWeaponGadget3", &WeaponEquipment::secondaryWeaponGadget3},
        Field{"secondaryWeaponGadget4", &WeaponEquipment::secondaryWeaponGadget4});
};

/// Everything that the player takes into a match with one perk.
struct PerkEquipment {
    using Item = Korvane::Equipment;
    Korvane::PerkType PerkType = Korvane::PerkType::Gunslinger;
    WeaponEquipment Equipment;
    Item CharacterGadget1{}, CharacterGadget2{}, CharacterGadget3{}, CharacterGadget4{};
    Item Armor{}, Med{}, Grenade{}, Hat{}, Back{}, Emotes{}, DedicatedEquipment{};
    static constexpr auto Fields =
        FieldTable(Field{"PerkType", &PerkEquipment::PerkType}, Field{"Equipment", &PerkEquipment::Equipment},
                   Field{"CharacterGadget1", &PerkEquipment::CharacterGadget1}, Field{"CharacterGadget2", &PerkEquipment::CharacterGadget2},
                   Field{"CharacterGadget3", &PerkEquipment::CharacterGadget3}, Field{"CharacterGadget4", &PerkEquipment::CharacterGadget4},
                   Field{"Armor", &PerkEquipment::Armor}, Field{"Med", &PerkEquipment::Med}, Field{"Grenade", &PerkEquipment::Grenade},
                   Field{"Hat", &PerkEquipment::Hat}, Field{"Back", &PerkEquipment::Back}, Field{"Emotes", &PerkEquipment::Emotes},
                   Field{"DedicatedEquipment", &PerkEquipment::DedicatedEquipment});
};

struct SkillData {
    Skill skill = Skill::None;
    int level = 0;
    static constexpr auto Fields = FieldTable(Field{"skill", &SkillData::skill}, Field{"level", &SkillData::level});
};
}
