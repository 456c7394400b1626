#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Korvane {
enum class WeaponUpgradeType : int32_t;

/// The balance of the game. Shares are of one: 0.15f is 15 %. Chances are of a hundred, times seconds, lengths units.
namespace GameSettings {
// Perks: experience and tiers
constexpr int InitialPerkREXP = 100;
constexpr int LevelupREXP = 100;
constexpr int MaxPerkLevel = 50;
constexpr int MaxTierLevel = 5;
constexpr int TierExtraREXP = 100;

// Skills, currencies
constexpr int MaxSkillLevel = 10;
constexpr int BaseSkillCost = 50;
constexpr int GoldPerCash = 50;
constexpr int LevelUpCashReward = 20;

// Colours of soldiers
constexpr std::string_view PlayerDefaultColor = "#FF821C";
/// Ten hues, each light, middle and dark.
constexpr std::array<std::string_view, 30> PlayerColors = {
    "#FF4947", "#DB1E1C", "#890F0E", "#3B80FF", "#054BCC", "#001F59", "#3BD4FF", "#2FA8CB", "#1C7A96", "#21C55B",
    "#169042", "#045421", "#84D441", "#5E9D2B", "#4A801F", "#D4D147", "#A4A118", "#636109", "#FFAA64", "#FF821C",
    "#CA610A", "#E94AA5", "#CA2584", "#98135F", "#BD5CC0", "#902E93", "#651D67", "#959595", "#484848", "#000000",
};

// Soldiers that the computer plays
constexpr float AIAttackDistance = 7.5f;
constexpr float AIPredelayTimeToAttack = 0.5f;
constexpr float AIMGAttackDistance = 10.0f;
constexpr float AIATAttackDistance = 10.0f;
constexpr float AIBunkerAttackDistance = 12.0f;
constexpr float AIEvasiveJumpDamageReduction = 0.9f;

// Limits of weapons, and how many grenades of one player may lie about
constexpr float MinimumAccuracy = 0.0f;
constexpr float MaximumAccuracy = 0.75f;
constexpr float MaxRange = 20.0f;
constexpr uint8_t MaxGrenadesCanGeneratePerPlayer = 5;

// Items on the ground
constexpr int ItemCashAmount = 5;

// Battle abilities
constexpr float AbilityExtraAmmoBonusValue = 0.5f;
constexpr float AbilityBackupPlanBonusValue = 100.0f;
constexpr float AbilityTakeCoverBonusValue = 1.0f;
constexpr float AbilityBarrelsOFunBonusValue = 1.0f;
constexpr float AbilityReactiveArmorDamage = 1000.0f;
constexpr float AbilityReactiveArmorExplosionRadius = 17.5f;
constexpr float AbilityVeteranBonusValue = 1.0f;
constexpr int AbilityExplosivePouchExtraGrenades = 1;
constexpr float AbilityMedicalPouchExtraHealItems = 0.5f;
constexpr int AbilityDelayedResponseBonusValue = 20;

// Character upgrades
constexpr int MaxCharacterUpgradeLevel = 10;
constexpr int CharacterUpgradeGoldOnlyLevel = 8;
constexpr int CharacterUpgradeHealthFactor = 5;
constexpr int CharacterUpgradeArmorFactor = 5;
constexpr int CharacterUpgradeGlobalDamageResistanceFactor = 1;
constexpr int CharacterUpgradeCriticalHitFactor = 1;
constexpr float CharacterUpgradeStaminaFactor = 0.05f;

// Grenades and mines
constexpr float GrenadeFragDamage = 400.0f;
constexpr float GrenadeFragExplosionRadius = 10.0f;
constexpr float GrenadeHEDamage = 400.0f;
constexpr float GrenadeHEExplosionRadius = 15.0f;
constexpr float GrenadeOffensiveDamage = 600.0f;
constexpr float GrenadeOffensiveExplosionRadius = 7.5f;
constexpr float GrenadeFlashbangExplosionRadius = 12.5f;
constexpr float GrenadeFlashbangStunTime = 5.0f;
constexpr float GrenadeMolotovCocktailDamage = 100.0f;
constexpr float GrenadeMolotovCocktailExplosionRadius = 10.0f;
constexpr float GrenadeMolotovCocktailGroundedFireDamage = 40.0f;
constexpr float GrenadeMolotovCocktailGroundedFireRadius = 3.0f;
constexpr float GrenadeFlameBurningDamage = 40.0f;
constexpr float GrenadeIncendiaryDamage = 50.0f;
constexpr float GrenadeIncendiaryExplosionRadius = 10.0f;
constexpr float GrenadeIncendiaryGroundedFireDamage = 120.0f;
constexpr float GrenadeIncendiaryGroundedFireRadius = 3.0f;
constexpr float GrenadeClaymoreDamage = 600.0f;
constexpr float GrenadeClaymoreExplosionRadius = 5.0f;
constexpr float GrenadeBouncingBettyDamage = 300.0f;
constexpr float GrenadeBouncingBettyExplosionRadius = 7.5f;
constexpr float GrenadeBouncingBettyIncendiaryDamage = 300.0f;
constexpr float GrenadeBouncingBettyIncendiaryExplosionRadius = 7.5f;
constexpr float GrenadeAntiTankMineDamage = 3000.0f;
constexpr float GrenadeAntiTankMineExplosionRadius = 10.0f;
constexpr float GrenadeNanoHealingGrenadeHealAmount = 75.0f;
constexpr float GrenadeNanoHealingGrenadeExplosionRadius = 10.0f;

// Weapon upgrades
constexpr int MaxWeaponUpgradeLevel = 5;

// Damage to obstacles and vehicles: an explosion's grows, a bullet loses a share of its own
constexpr float ExplosiveObstacleDamageMultiplier = 5.0f;
constexpr float ExplosiveVehicleDamageMultiplier = 2.0f;
constexpr float BulletObstacleDamageLoss = 0.25f;
constexpr float BulletVehicleDamageLoss = 0.5f;

// Rewards and offers
constexpr float RewardBoostStep = 0.05f;
constexpr float MaxRewardBoost = 0.2f;
constexpr int LimitedSaleCheck = 5;
constexpr int WatchAdsCash = 100;
constexpr int WatchAdsGold = 1;
constexpr int TripleCashRewardChance = 7;
constexpr int ShareRewardCash = 100;
constexpr int AskingReviewPoint = 3;

/// A season in which battles pay more.
struct GameEvent {
    struct RewardOnce {
        int Cash;
        int Gold;
    };

    float EventBonusEXP;
    int StartDateOffset;    // days before the feast
    int Month;
    int Day;
    RewardOnce Reward;

    /// The first and the last second, as seconds since 1970 by the calendar of whoever asks.
    int64_t GetStartDate(int year) const;
    int64_t GetEndDate(int year) const;
};

namespace GameEvents {
constexpr GameEvent Christmas{0.5f, 7, 12, 25, {20000, 50}};
constexpr GameEvent Halloween{0.5f, 7, 10, 31, {10000, 31}};
}

/// The colour itself, if it is one of `PlayerColors`; else the default.
std::string KnownColor(std::string_view color);

/// Experience that a perk needs to rise from this level to the next.
int GetREXP(int level, int tier);

/// What is left over is lost.
int GetCashToGold(int cash);
int GetCashToGold(int cash, int minGold);

/// What one level of an upgrade adds.
float GetUpgradeRatio(WeaponUpgradeType upgradeType);
}
}
