#pragma once

#include "game/frame/player_data.h"

/// Progress that support gives back to a player who has lost it. Its ticket goes from hand to hand as JSON.
namespace Korvane::DataRestoration {
enum class DataRestorationStatus : int32_t { Waiting = 0 /* for a snapshot */, Reviewing, Rejected, Confirmed, Completed };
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
    std::string restorationData;    // a `DataRestorationData`, once it is confirmed
    // Where the snapshot came from.
    std::string deviceModel, deviceType, deviceUID, userId, userEmail, userName, operatingSystem;
    DataRestorationRejectedReason rejectedReason = DataRestorationRejectedReason::None;

    /// Whether that was this player on this device.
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

struct DataRestorationWeaponUpgradeGroup {
    WeaponUpgradeType t = WeaponUpgradeType::None;
    int l = 0;    // the level
    static constexpr auto Fields =
        FieldTable(Field{"t", &DataRestorationWeaponUpgradeGroup::t}, Field{"l", &DataRestorationWeaponUpgradeGroup::l});
};

struct DataRestorationWeaponUpgrade {
    Equipment e{};
    std::vector<DataRestorationWeaponUpgradeGroup> u;
    static constexpr auto Fields = FieldTable(Field{"e", &DataRestorationWeaponUpgrade::e}, Field{"u", &DataRestorationWeaponUpgrade::u});
};

/// What the player gets. What is missing stays as it is.
struct DataRestorationData {
    int cash = 0, gold = 0;
    std::vector<SkillData> skills;
    std::vector<DataRestorationPerk> perks;
    std::vector<DataRestorationCharacterUpgrade> characterUpgrades;
    std::vector<Equipment> ownedEquipment;
    std::vector<DataRestorationWeaponUpgrade> weaponUpgrades;

    /// Into the profile, which the caller saves. What this version of the game doesn't know is passed over, and no level gets
    /// out of its limits: a profile is never left half restored.
    void Apply(PlayerData& profile) const;

    using Self = DataRestorationData;
    static constexpr auto Fields =
        FieldTable(Field{"cash", &Self::cash}, Field{"gold", &Self::gold}, Field{"skills", &Self::skills}, Field{"perks", &Self::perks},
                   Field{"characterUpgrades", &Self::characterUpgrades}, Field{"ownedEquipment", &Self::ownedEquipment},
                   Field{"weaponUpgrades", &Self::weaponUpgrades});
};
}
