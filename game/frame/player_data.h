#pragma once

#include "engine/core/event.h"
#include "game/frame/perk_data.h"
#include "game/frame/playable_content.h"
#include "game/frame/player_records.h"
#include "game/frame/promotion_code.h"
#include "game/kinds/ability_type.h"

namespace Korvane {
enum class TransactionType : int32_t;

// clang-format off
/// The number at the end of each name is how many kills, matches or ads the mission requires on one day.
enum class DailyMission : int32_t {
    None = 0,
    KillEnemies250 = 1, KillEnemies500, KillEnemies750, KillEnemies1000, KillEnemies2000,
    PlayAnyGameMode1 = 11, PlayAnyGameMode3, PlayAnyGameMode5, PlayAnyGameMode10,
    WatchAds1 = 21, WatchAds3, WatchAds5, WatchAds10,
    PlayMultiplayer1 = 31, PlayMultiplayer3, PlayMultiplayer5, PlayMultiplayer10,
};
// clang-format on

enum class DailyRewardType : int32_t { Cash = 0, Gold };
struct DailyReward {
    DailyRewardType RewardType;
    int Amount;
};

// clang-format off
/// Each category has four skills.
enum class SkillCategory : int32_t {
    Physical = 1, Combat, Defense, Luck, Avoidance, Tactics, Commando, Grenadier, Guerrilla, Armorer, Berserker, Medicine, Survivalism
};
// clang-format on

/// The player's profile: money, possessions, progress and statistics. After a change, call `PlayerDataManager::Save`.
class PlayerData {
public:
    // Each change of the money adds a row to the account book. If `amount` is below 1, these functions log an error, change nothing and
    // return false. `ForceSet...` accept any amount. Check the balance before you spend: nothing keeps it from getting negative.
    bool AddCash(TransactionType cause, int amount);
    bool SpendCash(TransactionType cause, int amount);
    bool RefundSpentCash(TransactionType cause, int amount);
    bool ForceSetCash(TransactionType cause, int amount);
    bool AddGold(TransactionType cause, int amount);
    bool SpendGold(TransactionType cause, int amount);
    bool RefundSpentGold(TransactionType cause, int amount);
    bool ForceSetGold(TransactionType cause, int amount);

    bool HasAbility(AbilityType type) const;
    void GiveAbility(AbilityType type, int paidCash = 0, int paidGold = 0);
    /// Removes all abilities from the profile and returns them, for the match that begins.
    std::vector<AbilityType> TakeAbilities();
    /// Removes all abilities from the profile and gives back their price in cash and gold.
    void RefundAbilities();
    bool HasEquipment(Equipment item) const;
    void AddEquipment(Equipment item) { ownedEquipment.push_back(item); }

    // `GetPerkData`, `GetPerkEquipment` and `GetCharacterUpgrade` throw an `Error` if the profile doesn't contain the entry.
    bool HasPerk(PerkType perk) const;
    PerkData& GetPerkData(PerkType perk);
    bool HasPerkEquipment(PerkType perk) const;
    PerkEquipment& GetPerkEquipment(PerkType perk);
    bool HasCharacterUpgrade(CharacterUpgradeType type) const;
    CharacterUpgrade& GetCharacterUpgrade(CharacterUpgradeType type);

    /// Returns the upgrades of a weapon. If the profile has none for it yet, adds them at level 0.
    WeaponUpgradeGroup& GetWeaponUpgradeGroup(Equipment weapon);
    WeaponUpgrade& GetWeaponUpgrade(Equipment weapon, WeaponUpgradeType type);
    /// Returns 0 if the weapon has no upgrades. Unlike `GetWeaponUpgrade`, it never changes the profile.
    int GetWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type) const;
    void IncreaseWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type);

    bool CanAccessLimitedFeatures() const { return PlayerType != Korvane::PlayerType::User; }
    bool IsTaskForceMember() const { return PlayerType == Korvane::PlayerType::TaskForce; }
    bool IsDeveloper() const { return PlayerType == Korvane::PlayerType::Developer; }

    /// Bans a player from the rooms that this player hosts. `device` is the `RoomPlayer::Device` of the banned player.
    void BanUser(std::string nickname, const std::string& device);
    void UnbanUser(std::string_view device);
    std::vector<std::string> BannedDevices() const;

    // Daily missions and rewards. Only the `Update...` functions save the profile.
    void SetMissionClear(DailyMission mission);
    bool IsMissionCleared(DailyMission mission) const;
    void SetMissionRewarded(DailyMission mission);
    bool IsMissionRewarded(DailyMission mission) const;
    /// Resets the missions and their counters if a new day has begun.
    void UpdateDailyMissions();
    /// Returns the seconds until the next reset; 0 or less if `UpdateDailyMissions` is due.
    int64_t GetDailyMissionTimeSpanToReset() const;

    static std::span<const DailyReward> GetDailyRewards();
    const DailyReward& GetTodayReward() const;
    /// Gives the player today's reward, once a day. After a missed day, it takes two calls: the first one restarts the calendar, and the
    /// second one gives the first reward.
    void UpdateDailyReward();

    bool HasReceivedEventReward(GameEventType type, int year) const;
    void AddReceivedEventReward(GameEventType type, int year) { ReceivedGameEventRewards.push_back({type, year}); }
    GameEventData& GetGameEventData(int year);

    /// Returns false for codes that don't exist.
    bool WasUsedPromotion(std::string_view code) const;
    /// Marks the promotion as used. Does nothing for codes that don't exist.
    void SaveUsedPromotion(std::string_view code);

    int GetSkillLevel(Skill skill) const;
    void SetSkillLevel(Skill skill, int level);
    /// Returns the sum of the levels of all skills in the category.
    int GetSkillLevels(SkillCategory category) const;

    // The stored values. player_data_fields.cpp lists the names that they have in the saved profile.
    std::vector<AbilityType> abilities;    // bought for the next match
    PlayerDataAnalytics Analytics;
    int cash = 0, gold = 0, spentCash = 0, spentGold = 0;
    PlayableContent playableContent;
    std::string playerColor;
    std::vector<CharacterUpgrade> characterUpgrades;
    bool itemRealityBackupDevice = false, itemKnowledgeBoost = false, itemAdvancedResupplyHelo = false, itemBackupAmmoPack = false,
         itemTitaniumVest = false;
    std::vector<DailyMission> clearedDailyMissions, rewardedDailyMissions;
    int dailyKillCount = 0, dailyWatchAdsCount = 0, dailyPlayCount = 0, dailyMultiplayCount = 0;
    std::string missionExpireTime;       // the midnight at which the daily missions are reset, as written by `LocalTime::Text`
    int dailyRewardIndex = 0;            // today's entry in `GetDailyRewards`
    std::string dailyRewardResetTime;    // the midnight at which today's reward ends, as written by `LocalTime::Text`
    // Whether the player has got today's reward, and whether the player has closed the popup that shows it.
    bool receivedTodayReward = false, userConfirmedTodayReward = false;
    int WatchCashAds = 0, WatchGoldAds = 0, WatchRewardIncreaseAds = 0;    // only used by old profiles; now in `Analytics`
    std::vector<Equipment> ownedEquipment;
    std::vector<PerkEquipment> perkEquipment;
    std::vector<WeaponUpgradeGroup> weaponUpgrades;
    std::vector<ReceivedGameEventReward> ReceivedGameEventRewards;
    std::vector<GameEventData> GameEvents;
    Korvane::PlayerType PlayerType = Korvane::PlayerType::User;
    std::vector<std::string> BannedUsers;    // "nickname|device"
    std::vector<PerkData> perks;
    bool wroteReview = false;
    std::string LoginID;    // the account at the games service to which the profile belongs; empty until the player signs in
    std::string RegisteredUserID, RegisteredUserEmail;
    std::vector<Promotion::PromotionType> usedPromotionCodes;
    std::vector<SkillData> skills;
    int TotalGameLaunched = 0, totalGamePlayed = 0;
    std::string FirstLaunchedTime;
    int TotalMultiplayerPlayed = 0;
    // Grows with each save: of two copies of a profile, the one with the higher value is newer. Not the real play time.
    double totalPlayTime = 0;
    std::string lastUpdatedTime;
    int totalHumanKills = 0, totalZombieKills = 0;
    // Kills by the type of the weapon.
    int killedPistol = 0, killedSMG = 0, killedShotgun = 0, killedAssaultRifle = 0, killedLMG = 0, killedDMR = 0, killedSniperRifle = 0,
        killedGrenadeLauncher = 0, killedRocketLauncher = 0, killedHeavyWeapon = 0, killedFlameWeapon = 0, killedHandGrenade = 0,
        killedExplosiveBarrels = 0, killedReactiveArmor = 0, killedSentryGun = 0;
    bool tutorialPlayed = false, TutorialEquipmentPlayed = false, StealthTutorialPlayed = false;
    int abilitiesCash = 0, abilitiesGold = 0;    // the price of all `abilities` together

    Json AsJson() const;
    void FromJson(const Json& json);

private:
    void ChangeCash(TransactionType cause, int change);
    void ChangeGold(TransactionType cause, int change);
    void ResetDailyMissions();
    void KeepMissionsUntilMidnight();
    void StartRewardDay();
    void SkipRewardUntilTomorrow();
    void GiveDailyReward();

    Json::Members m_Unknown;    // values that a newer version of the game has stored; they are saved again unchanged
};
}
