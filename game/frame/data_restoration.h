#pragma once

#include "game/frame/player_data.h"

/// How support restores the progress of a player who has lost it. Support gives the player a ticket; the web service answers a
/// ticket with these records as JSON.
namespace Korvane::DataRestoration {
enum class DataRestorationStatus : int32_t { Waiting = 0 /* for the player's snapshot */, Reviewing, Rejected, Confirmed, Completed };
enum class DataRestorationRejectedReason : int32_t {
    None = 0,
    NoSnapshot,
    InvalidSnapshot,
    Unrecoverable,
    Others,
    Expired,
    InvalidDevice,
    DeviceNotMatched
};

struct HttpDataRestorationResponse {
    DataRestorationStatus status = DataRestorationStatus::Waiting;
    std::string restorationData;    // JSON of a `DataRestorationData`, if the status is `Confirmed`
    // The device and the account from which the player has sent the snapshot (see `CloudDataManager`).
    std::string deviceModel, deviceType, deviceUID, userId, userEmail, userName, operatingSystem;
    DataRestorationRejectedReason rejectedReason = DataRestorationRejectedReason::None;

    /// Whether the snapshot was sent from this device and this account.
    bool IsValidDevice() const;

    using Self = HttpDataRestorationResponse;
    static constexpr auto Fields =
        FieldTable(Field{"status", &Self::status}, Field{"restorationData", &Self::restorationData},
                   Field{"deviceModel", &Self::deviceModel}, Field{"deviceType", &Self::deviceType}, Field{"deviceUID", &Self::deviceUID},
                   Field{"userId", &Self::userId}, Field{"userEmail", &Self::userEmail}, Field{"userName", &Self::userName},
                   Field{"operatingSystem", &Self::operatingSystem}, Field{"rejectedReason", &Self::rejectedReason});
};

struct DataRestorationPerk {
    PerkType perkType = PerkType::Gunslinger;
    int level = 0, tier = 0;
    static constexpr auto Fields = FieldTable(Field{"perkType", &DataRestorationPerk::perkType},
                                              Field{"level", &DataRestorationPerk::level}, Field{"tier", &DataRestorationPerk::tier});
};

struct DataRestorationCharacterUpgrade {
    CharacterUpgradeType upgradeType = CharacterUpgradeType::None;
    int level = 0;
    static constexpr auto Fields = FieldTable(Field{"upgradeType", &DataRestorationCharacterUpgrade::upgradeType},
                                              Field{"level", &DataRestorationCharacterUpgrade::level});
};

/// The level of one upgrade, not a group of upgrades.
struct DataRestorationWeaponUpgradeGroup {
    WeaponUpgradeType t = WeaponUpgradeType::None;
    int l = 0;    // level
    static constexpr auto Fields =
        FieldTable(Field{"t", &DataRestorationWeaponUpgradeGroup::t}, Field{"l", &DataRestorationWeaponUpgradeGroup::l});
};

/// All upgrades of one weapon.
struct DataRestorationWeaponUpgrade {
    Equipment e{};                                       // the weapon
    std::vector<DataRestorationWeaponUpgradeGroup> u;    // its upgrades
    static constexpr auto Fields = FieldTable(Field{"e", &DataRestorationWeaponUpgrade::e}, Field{"u", &DataRestorationWeaponUpgrade::u});
};

/// The progress that the player gets back.
struct DataRestorationData {
    int cash = 0, gold = 0;
    std::vector<SkillData> skills;
    std::vector<DataRestorationPerk> perks;
    std::vector<DataRestorationCharacterUpgrade> characterUpgrades;
    std::vector<Equipment> ownedEquipment;
    std::vector<DataRestorationWeaponUpgrade> weaponUpgrades;

    /// Writes the restored values into `profile`; the caller saves it. Whatever this record doesn't contain stays as it is.
    /// Skills and items that this version of the game doesn't know are skipped, and levels are limited to their maximum.
    void Apply(PlayerData& profile) const;

    using Self = DataRestorationData;
    static constexpr auto Fields =
        FieldTable(Field{"cash", &Self::cash}, Field{"gold", &Self::gold}, Field{"skills", &Self::skills}, Field{"perks", &Self::perks},
                   Field{"characterUpgrades", &Self::characterUpgrades}, Field{"ownedEquipment", &Self::ownedEquipment},
                   Field{"weaponUpgrades", &Self::weaponUpgrades});
};
}
