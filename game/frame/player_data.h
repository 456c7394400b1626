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
/// The number in each name is the count of the day that it asks for.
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
/// Four skills each.
enum class SkillCategory : int32_t {
    Physical = 1, Combat, Defense, Luck, Avoidance, Tactics, Commando, Grenadier, Guerrilla, Armorer, Berserker, Medicine, Survivalism
};
// clang-format on

/// The player's profile: what he owns, what he has earned, what he has done. Whoever changes it saves it right away, with
/// `PlayerDataManager`.
class PlayerData {
public:
    // Money. Each change is a row of the account book. An amount below 1 is refused; a balance may go below 0, since
    // whoever sells compares first.
    bool AddCash(TransactionType cause, int amount);
    bool SpendCash(TransactionType cause, int amount);
    bool RefundSpentCash(TransactionType cause, int amount);
    bool ForceSetCash(TransactionType cause, int amount);
    bool AddGold(TransactionType cause, int amount);
    bool SpendGold(TransactionType cause, int amount);
    bool RefundSpentGold(TransactionType cause, int amount);
    bool ForceSetGold(TransactionType cause, int amount);

    // Possessions.
    bool HasAbility(AbilityType type) const;
    void GiveAbility(AbilityType type, int paidCash = 0, int paidGold = 0);
    /// For the match that begins: they are used up.
    std::vector<AbilityType> TakeAbilities();
    /// They were for a match that he doesn't play: he gets back what he paid, as he paid it.
    void RefundAbilities();
    bool HasEquipment(Equipment item) const;
    void AddEquipment(Equipment item) { ownedEquipment.push_back(item); }

    // What isn't there is an error.
    bool HasPerk(PerkType perk) const;
    PerkData& GetPerkData(PerkType perk);
    bool HasPerkEquipment(PerkType perk) const;
    PerkEquipment& GetPerkEquipment(PerkType perk);
    bool HasCharacterUpgrade(CharacterUpgradeType type) const;
    CharacterUpgrade& GetCharacterUpgrade(CharacterUpgradeType type);

    /// Made when first asked for, with every upgrade at level 0.
    WeaponUpgradeGroup& GetWeaponUpgradeGroup(Equipment weapon);
    WeaponUpgrade& GetWeaponUpgrade(Equipment weapon, WeaponUpgradeType type);
    /// Changes nothing; 0 for a weapon that was never upgraded.
    int GetWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type) const;
    void IncreaseWeaponUpgradeLevel(Equipment weapon, WeaponUpgradeType type);

    bool CanAccessLimitedFeatures() const { return PlayerType != Korvane::PlayerType::User; }
    bool IsTaskForceMember() const { return PlayerType == Korvane::PlayerType::TaskForce; }
    bool IsDeveloper() const { return PlayerType == Korvane::PlayerType::Developer; }

    // Whom he keeps out of his rooms, by what servers tell him of their machines.
    void BanUser(std::string nickname, const std::string& device);
    void UnbanUser(std::string_view device);
    std::vector<std::string> BannedDevices() const;

    // The calendar. These save the profile themselves.
    void SetMissionClear(DailyMission mission);
    bool IsMissionCleared(DailyMission mission) const;
    void SetMissionRewarded(DailyMission mission);
    bool IsMissionRewarded(DailyMission mission) const;
    /// Begins a new day when it is time.
    void UpdateDailyMissions();
    /// Seconds; negative once the time has passed.
    int64_t GetDailyMissionTimeSpanToReset() const;

    static std::span<const DailyReward> GetDailyRewards();
    const DailyReward& GetTodayReward() const;
    /// Goes on in the calendar when it is time, and credits what is due. A day without play begins it anew.
    void UpdateDailyReward();

    bool HasReceivedEventReward(GameEventType type, int year) const;
    void AddReceivedEventReward(GameEventType type, int year) { ReceivedGameEventRewards.push_back({type, year}); }
    GameEventData& GetGameEventData(int year);

    // A code that doesn't exist was never used.
    bool WasUsedPromotion(std::string_view code) const;
    void SaveUsedPromotion(std::string_view code);

    int GetSkillLevel(Skill skill) const;
    void SetSkillLevel(Skill skill, int level);
    int GetSkillLevels(SkillCategory category) const;

    // What is stored, in this order and under these names.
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
    std::string missionExpireTime;
    int dailyRewardIndex = 0;
    std::string dailyRewardResetTime;
    bool receivedTodayReward = false, userConfirmedTodayReward = false;
    int WatchCashAds = 0, WatchGoldAds = 0, WatchRewardIncreaseAds = 0;    // where old profiles counted
    std::vector<Equipment> ownedEquipment;
    std::vector<PerkEquipment> perkEquipment;
    std::vector<WeaponUpgradeGroup> weaponUpgrades;
    std::vector<ReceivedGameEventReward> ReceivedGameEventRewards;
    std::vector<GameEventData> GameEvents;
    Korvane::PlayerType PlayerType = Korvane::PlayerType::User;
    std::vector<std::string> BannedUsers;    // "nickname|device"
    std::vector<PerkData> perks;
    bool wroteReview = false;
    std::string LoginID, RegisteredUserID, RegisteredUserEmail;
    std::vector<Promotion::PromotionType> usedPromotionCodes;
    std::vector<SkillData> skills;
    int TotalGameLaunched = 0, totalGamePlayed = 0;
    std::string FirstLaunchedTime;
    int TotalMultiplayerPlayed = 0;
    double totalPlayTime = 0;    // grows with every save; of two copies, the larger one wins
    std::string lastUpdatedTime;
    int totalHumanKills = 0, totalZombieKills = 0;
    int killedPistol = 0, killedSMG = 0, killedShotgun = 0, killedAssaultRifle = 0, killedLMG = 0, killedDMR = 0, killedSniperRifle = 0,
        killedGrenadeLauncher = 0, killedRocketLauncher = 0, killedHeavyWeapon = 0, killedFlameWeapon = 0, killedHandGrenade = 0,
        killedExplosiveBarrels = 0, killedReactiveArmor = 0, killedSentryGun = 0;
    bool tutorialPlayed = false, TutorialEquipmentPlayed = false, StealthTutorialPlayed = false;
    int abilitiesCash = 0, abilitiesGold = 0;    // what `abilities` have cost, all together

    // Their JSON is written by this class: the list of its fields stands in player_data_fields.cpp.
    Json AsJson() const;
    void FromJson(const Json& json);

private:
    bool ChangeMoney(int& balance, int& spent, const char* operation, TransactionType cause, int amount, int balanceSign, int spentSign);
    void ResetDailyMissions();
    void StartRewardDay();
    void GiveDailyReward();

    Json::Members m_Unknown;    // what a newer version has stored, for when it runs again
};
}
