#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Korvane {
enum class WeaponUpgradeType : int32_t;

/// Constants that balance the game. Shares are fractions (0.15f is 15 %), chances are percent, times are seconds, and distances
/// are units of the world.
namespace GameSettings {
// Perks. REXP is the EXP that a perk needs for its next level; see `GetREXP`
constexpr int InitialPerkREXP = 100;
constexpr int LevelupREXP = 100;
constexpr int MaxPerkLevel = 50;
constexpr int MaxTierLevel = 5;
constexpr int TierExtraREXP = 100;

// Skills, currencies
constexpr int MaxSkillLevel = 10;
constexpr int BaseSkillCost = 50;        // cash; multiplied by the level that the skill will reach
constexpr int GoldPerCash = 50;          // the cash for one gold, not the gold for one cash
constexpr int LevelUpCashReward = 20;    // multiplied by the level that the perk has reached

// Colors of soldiers
constexpr std::string_view PlayerDefaultColor = "#FF821C";
/// Ten hues, each light, middle and dark.
constexpr std::array<std::string_view, 30> PlayerColors = {
    "#FF4947", "#DB1E1C", "#890F0E", "#3B80FF", "#054BCC", "#001F59", "#3BD4FF", "#2FA8CB", "#1C7A96", "#21C55B",
    "#169042", "#045421", "#84D441", "#5E9D2B", "#4A801F", "#D4D147", "#A4A118", "#636109", "#FFAA64", "#FF821C",
    "#CA610A", "#E94AA5", "#CA2584", "#98135F", "#BD5CC0", "#902E93", "#651D67", "#959595", "#484848", "#000000",
};

// Soldiers that the AI controls
constexpr float AIAttackDistance = 7.5f;
constexpr float AIPredelayTimeToAttack = 0.5f;    // seconds for which a target must be in range before the first shot
constexpr float AIMGAttackDistance = 10.0f;       // of machine gunners
constexpr float AIATAttackDistance = 10.0f;       // of anti-tank soldiers
constexpr float AIBunkerAttackDistance = 12.0f;
constexpr float AIEvasiveJumpDamageReduction = 0.9f;    // share of the damage that a soldier avoids while leaping away

// Limits of weapons and mines. Accuracy means the spread of the shots: 0 is perfectly accurate, higher is worse
constexpr float MinimumAccuracy = 0.0f;
constexpr float MaximumAccuracy = 0.75f;
constexpr float MaxRange = 20.0f;
constexpr uint8_t MaxGrenadesCanGeneratePerPlayer = 5;    // mines that one player can have on the ground; not for thrown grenades

// Pick-ups
constexpr int ItemCashAmount = 5;    // for each pick-up with cash

// Abilities that players buy for one match
constexpr float AbilityExtraAmmoBonusValue = 0.5f;       // share that is added to the reserve ammo
constexpr float AbilityBackupPlanBonusValue = 100.0f;    // health
constexpr float AbilityTakeCoverBonusValue = 1.0f;       // share that is added to the health of the players' cover
constexpr float AbilityBarrelsOFunBonusValue = 1.0f;     // share that is added to the radius of exploding barrels
constexpr float AbilityReactiveArmorDamage = 1000.0f;
constexpr float AbilityReactiveArmorExplosionRadius = 17.5f;
constexpr float AbilityVeteranBonusValue = 1.0f;    // share that is added to the EXP of the match
constexpr int AbilityExplosivePouchExtraGrenades = 1;
constexpr float AbilityMedicalPouchExtraHealItems = 0.5f;    // share that is added to the number of healing items
constexpr int AbilityDelayedResponseBonusValue = 20;         // seconds by which the enemies' reinforcements come later after an alarm

// Character upgrades. Each level adds the factor of its upgrade: as points for health and armor, as percent for resistance and critical
// hits, and as a share of the normal stamina
constexpr int MaxCharacterUpgradeLevel = 10;
constexpr int CharacterUpgradeGoldOnlyLevel = 8;    // an upgrade that has this level can only be raised with gold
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

// Damage to obstacles and vehicles. The damage of explosions is multiplied by these factors; bullets lose these shares of their damage
constexpr float ExplosiveObstacleDamageMultiplier = 5.0f;
constexpr float ExplosiveVehicleDamageMultiplier = 2.0f;
constexpr float BulletObstacleDamageLoss = 0.25f;
constexpr float BulletVehicleDamageLoss = 0.5f;

// Rewards and offers
constexpr float RewardBoostStep = 0.05f;    // share that each match since the start of the program adds to later rewards
constexpr float MaxRewardBoost = 0.2f;
constexpr int LimitedSaleCheck = 5;    // matches after which the player is offered discounted items again
constexpr int WatchAdsCash = 100;
constexpr int WatchAdsGold = 1;
constexpr int TripleCashRewardChance = 7;    // the highest number from 0 to 99 that wins, so the chance is 8 %
constexpr int ShareRewardCash = 100;
constexpr int AskingReviewPoint = 3;    // matches before the player is asked for a review

/// A season in which matches give more EXP.
struct GameEvent {
    struct RewardOnce {
        int Cash;
        int Gold;
    };

    float EventBonusEXP;    // share that is added to the EXP of a match
    int StartDateOffset;    // days from the first to the last day of the event, which is `Month` and `Day`
    int Month;
    int Day;
    RewardOnce Reward;

    // The first and the last second of the event, in seconds since 1970 in the player's local time, not in UTC.
    int64_t GetStartDate(int year) const;
    int64_t GetEndDate(int year) const;
};

namespace GameEvents {
constexpr GameEvent Christmas{.EventBonusEXP = 0.5f, .StartDateOffset = 7, .Month = 12, .Day = 25, .Reward = {.Cash = 20000, .Gold = 50}};
constexpr GameEvent Halloween{.EventBonusEXP = 0.5f, .StartDateOffset = 7, .Month = 10, .Day = 31, .Reward = {.Cash = 10000, .Gold = 31}};
}

/// Returns `color` if it is one of `PlayerColors`, otherwise `PlayerDefaultColor`.
std::string ColorOrDefault(std::string_view color);

/// Returns the EXP that a perk needs to rise from `level` to the next level.
int GetREXP(int level, int tier);

/// Converts cash to gold, rounded down.
int GetCashToGold(int cash);
/// Converts cash to gold, but returns at least `minGold`.
int GetCashToGold(int cash, int minGold);

/// Returns by how much each upgrade level changes a value of a weapon, as a share of the weapon's original value.
float GetUpgradeRatio(WeaponUpgradeType upgradeType);
}
}
