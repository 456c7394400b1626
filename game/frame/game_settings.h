#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace Korvane {
enum class WeaponUpgradeType : int32_t;
}

/// The balance of the game. Shares are of one: 0.15f is 15 %. Chances are of a hundred, times seconds, lengths units.
namespace GameSettings {
// Perks: experience and tiers
constexpr int InitialPerkREXP = 100;
constexpr int LevelupREXP = 100;
constexpr int MaxPerkLevel = 50;
constexpr int MaxTierLevel = 5;
constexpr int TierExtraREXP = 100;
constexpr int Tier1HealthBonus = 50;
constexpr int Tier2ArmorBonus = 50;
constexpr float Tier3DamageBonus = 0.15f;
constexpr float Tier4ReloadBonus = 0.15f;
constexpr int Tier5DodgeBonus = 10;

// Skills, currencies
constexpr int MaxSkillLevel = 10;
constexpr int BaseSkillCost = 50;
constexpr int GoldPerCash = 50;
constexpr int LevelUpCashReward = 20;

// Colours of soldiers
constexpr std::string_view PlayerDefaultColor = "#FF821C";
/// Ten hues, each light, middle and dark.
constexpr std::array<std::string_view, 30> PlayerColors = {
    "#FF4947", "#DB1E1C", "#890F0E",
    "#3B80FF", "#054BCC", "#001F59",
    "#3BD4FF", "#2FA8CB", "#1C7A96",
    "#21C55B", "#169042", "#045421",
    "#84D441", "#5E9D2B", "#4A801F",
    "#D4D147", "#A4A118", "#636109",
    "#FFAA64", "#FF821C", "#CA610A",
    "#E94AA5", "#CA2584", "#98135F",
    "#BD5CC0", "#902E93", "#651D67",
    "#959595", "#484848", "#000000",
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

// Perks. Most of these count once for each level
constexpr float PerkGunslingerDamageBonusValue = 0.014f;
constexpr float PerkGunslingerReloadBonusValue = 0.005f;
constexpr float PerkGunslingerFireRateBonusValue = 0.003f;
constexpr int PerkGunslingerStoppingPowerBonusValue = 15;
constexpr float PerkGunslingerPenetrationBonusValue = 0.08f;
constexpr float PerkGunslingerPenetrationDamageBonusValue = 0.003f;
constexpr float PerkGunslingerAmmoBonusValue = 0.5f;
constexpr float PerkGunslingerAmmoPickupBonusValue = 0.01f;

constexpr float PerkJuggernautExtraHealthBonusValue = 14.0f;
constexpr float PerkJuggernautExtraArmorBonusValue = 14.0f;
constexpr float PerkJuggernautHealthRegenerationBonusValue = 0.25f;
constexpr float PerkJuggernautStartingArmorBonusValue = 1.5f;
constexpr float PerkJuggernautMoveSpeedPenaltyValue = 0.1f;
constexpr float PerkJuggernautDamageAbsorptionBonusValue = 0.2f;
constexpr float PerkJuggernautMaxDamageTakenValue = 25.0f;
constexpr float PerkJuggernautHeavyWeaponDamageBonusValue = 0.01f;
constexpr float PerkJuggernautHeavyWeaponReloadBonusValue = 0.01f;

constexpr float PerkRiflemanDamageBonusValue = 0.01f;
constexpr float PerkRiflemanReloadBonusValue = 0.008f;
constexpr float PerkRiflemanTacticalSprintStaminaComsumptionBonusValue = 0.004f;

constexpr float PerkShotgunnerDamageBonusValue = 0.014f;
constexpr float PerkShotgunnerExtraDamageBonusValue = 0.3f;
constexpr float PerkShotgunnerFireRateBonusValue = 0.003f;
constexpr float PerkShotgunnerReloadBonusValue = 0.005f;
constexpr float PerkShotgunnerPenetrationBonusValue = 0.08f;
constexpr float PerkShotgunnerExtraHealthBonusValue = 100.0f;

constexpr float PerkAssaultReconDamageBonusValue = 0.008f;
constexpr float PerkAssaultReconPenetrationBonusValue = 0.08f;
constexpr float PerkAssaultReconLeapingDamageReductionBonusValue = 0.015f;
constexpr float PerkAssaultReconMoveSpeedBonusValue = 0.15f;
constexpr int PerkAssaultReconDodgeBonusValue = 30;

constexpr float PerkMachineGunnerDamageBonusValue = 0.007f;
constexpr float PerkMachineGunnerAccuracyBonusValue = 0.005f;
constexpr float PerkMachineGunnerReloadBonusValue = 0.008f;
constexpr float PerkMachineGunnerStandingDamageReductionBonusValue = 0.014f;

constexpr float PerkSpecialistDamageBonusValue = 0.003f;
constexpr float PerkSpecialistReloadBonusValue = 0.01f;
constexpr float PerkSpecialistExtraHealthBonusValue = 1.5f;
constexpr float PerkSpecialistExtraArmorBonusValue = 1.5f;
constexpr float PerkSpecialistMoveSpeedBonusValue = 0.0025f;
constexpr int PerkSpecialistExtraGrenadeBonusValue = 3;

constexpr float PerkDemolitionDamageBonusValue = 0.01f;
constexpr float PerkDemolitionReloadBonusValue = 0.005f;
constexpr float PerkDemolitionPenetrationBonusValue = 0.1f;
constexpr float PerkDemolitionPenetrationDamageBonusValue = 0.005f;
constexpr float PerkDemolitionAmmoPickupBonusValue = 0.01f;
constexpr int PerkDemolitionExtraGrenadeBonusValue = 4;

constexpr float PerkMarksmanDamageBonusValue = 0.008f;
constexpr float PerkMarksmanReloadBonusValue = 0.003f;
constexpr float PerkMarksmanPenetrationDamageBonusValue = 0.003f;
constexpr float PerkMarksmanAmmoPickupBonusValue = 0.015f;

constexpr float PerkCombatSniperDamageBonusValue = 0.007f;
constexpr float PerkCombatSniperRangeBonusValue = 0.005f;
constexpr float PerkCombatSniperFireRateBonusValue = 0.003f;
constexpr float PerkCombatSniperReloadBonusValue = 0.003f;
constexpr float PerkCombatSniperPenetrationBonusValue = 0.1f;
constexpr float PerkCombatSniperPenetrationDamageBonusValue = 0.002f;

constexpr float PerkPyromaniacDamageBonusValue = 0.007f;
constexpr float PerkPyromaniacReloadBonusValue = 0.005f;
constexpr float PerkPyromaniacPenetrationBonusValue = 0.06f;
constexpr float PerkPyromaniacBurningDamageBonusValue = 0.06f;
constexpr float PerkPyromaniacFlameDamageReductionValue = 0.9f;

constexpr float PerkTechnicianDamageBonusValue = 0.03f;
constexpr float PerkTechnicianPenetrationBonusValue = 0.1f;
constexpr float PerkTechnicianSentryExtraHealthBonusValue = 20.0f;
constexpr float PerkTechnicianSentryRepairBonusValue = 1.0f;

constexpr float PerkInfiltratorDamageBonusValue = 0.004f;
constexpr float PerkInfiltratorReloadBonusValue = 0.004f;
constexpr float PerkInfiltratorPenetrationDamageBonusValue = 0.005f;
constexpr float PerkInfiltratorMoveSpeedBonusValue = 0.003f;
constexpr int PerkInfiltratorExtraGrenadeBonusValue = 2;
constexpr float PerkInfiltratorExtraMedBonusValue = 0.5f;
constexpr float PerkInfiltratorLessDetectionBonusValue = 0.3f;

constexpr float PerkFieldMedicExtraHealthBonusValue = 2.0f;
constexpr float PerkFieldMedicExtraArmorBonusValue = 2.0f;
constexpr float PerkFieldMedicExtraHealingBonusValue = 0.1f;
constexpr float PerkFieldMedicHealthRegenerationBonusValue = 0.2f;
constexpr int PerkFieldMedicExtraGrenadeBonusValue = 6;
constexpr float PerkFieldMedicExtraMedBonusValue = 4.0f;
constexpr float PerkFieldMedicMoveSpeedBonusValue = 0.15f;

constexpr float PerkSupportExtraHealthBonusValue = 2.0f;
constexpr float PerkSupportExtraArmorBonusValue = 2.0f;
constexpr float PerkSupportExtraAmmoBonusValue = 1.0f;
constexpr int PerkSupportExtraGrenadeBonusValue = 2;
constexpr float PerkSupportAmmoBoxBonusValue = 0.06f;
constexpr float PerkSupportAmmoBoxRedeployTimeBonusValue = 0.015f;
constexpr float PerkSupportAmmoBoxReflenishTimeBonusValue = 0.01f;

constexpr float PerkCQCSpecialistExtraHealthBonusValue = 9.0f;
constexpr float PerkCQCSpecialistExtraArmorBonusValue = 9.0f;
constexpr float PerkCQCSpecialistMoveSpeedBonusValue = 0.1f;
constexpr float PerkCQCSpecialistDamageBonusValue = 0.04f;
constexpr float PerkCQCSpecialistPenetrationBonusValue = 0.06f;
constexpr float PerkCQCSpecialistReloadBonusValue = 0.005f;
constexpr float PerkCQCSpecialistRangePenaltyValue = 15.0f;

constexpr float PerkShieldExtraHealthBonusValue = 5.0f;
constexpr float PerkShieldExtraArmorBonusValue = 5.0f;
constexpr float PerkShieldExtraBallisticResistanceValue = 0.008f;
constexpr float PerkShieldDamageBonusValue = 0.01f;
constexpr float PerkShieldPenetrationBonusValue = 0.06f;
constexpr float PerkShieldReloadBonusValue = 0.01f;
constexpr float PerkShieldStoppingPowerBonusValue = 0.004f;

constexpr float PerkCorpsmanExtraHealthBonusValue = 3.0f;
constexpr float PerkCorpsmanExtraArmorBonusValue = 3.0f;
constexpr float PerkCorpsmanExtraHealingBonusValue = 0.05f;
constexpr float PerkCorpsmanHealthRegenerationBonusValue = 0.1f;
constexpr int PerkCorpsmanExtraGrenadeBonusValue = 3;
constexpr float PerkCorpsmanMoveSpeedBonusValue = 0.1f;
constexpr float PerkCorpsmanCombatBonusValue = 0.003f;
constexpr int PerkCorpsmanDefaultMedkitValue = 4;
constexpr float PerkCorpsmanMedkitBonusValue = 0.08f;

constexpr float PerkFieldOfficerAllyExtraHealthBonusValue = 8.0f;
constexpr float PerkFieldOfficerAllyDamageBonusValue = 0.008f;
constexpr float PerkFieldOfficerAllyReloadBonusValue = 0.008f;
constexpr float PerkFieldOfficerAllyPenetrationBonusValue = 0.06f;
constexpr float PerkFieldOfficerAllyRespawnTimeBonusValue = 0.01f;
constexpr float PerkFieldOfficerAllyStumbleResistanceBonusValue = 0.01f;

constexpr float PerkGrenadierDamageBonusValue = 0.005f;
constexpr float PerkGrenadierReloadBonusValue = 0.005f;
constexpr int PerkGrenadierExtraGrenadeBonusValue = 2;
constexpr int PerkGrenadierOffensiveGrenadeValue = 2;
constexpr float PerkGrenadierAdditionalOffensiveGrenadeBonusValue = 0.1f;
constexpr float PerkGrenadierOffensiveGrenadeReplenishBonusValue = 0.005f;

constexpr float PerkTacticianHealthBonusValue = 0.015f;
constexpr float PerkTacticianArmorBonusValue = 0.015f;
constexpr float PerkTacticianDamageBonusValue = 0.002f;
constexpr float PerkTacticianReloadBonusValue = 0.003f;
constexpr int PerkTacticianExtraGrenadeBonusValue = 1;
constexpr float PerkTacticianRespawnBonusValue = 0.003f;

constexpr float PerkHeavyWeaponDamageBonusValue = 0.02f;
constexpr float PerkHeavyWeaponReloadBonusValue = 0.008f;
constexpr float PerkHeavyWeaponAccuracyBonusValue = 0.01f;
constexpr float PerkHeavyWeaponPenetrationBonusValue = 0.06f;
constexpr float PerkHeavyWeaponPenetrationDamageBonusValue = 0.003f;
constexpr float PerkHeavyWeaponMoveSpeedPenaltyValue = 0.2f;

// What a perk of the highest level and tier adds
constexpr float PrivilegeGunslingerDamageBonus = 0.3f;
constexpr int PrivilegeGunslingerPenetrationBonus = 1;
constexpr float PrivilegeGunslingerPenetrationDamageBonus = 0.15f;

constexpr float PrivilegeJuggernautHealthBonus = 0.5f;
constexpr float PrivilegeJuggernautArmorBonus = 0.5f;
constexpr int PrivilegeJuggernautDamageIgnoreChance = 30;

constexpr int PrivilegeRiflemanDuplexChance = 25;

constexpr int PrivilegeShotgunnerHealthBonus = 100;
constexpr float PrivilegeShotgunnerCloseDistanceDamageBonus = 0.2f;
constexpr float PrivilegeShotgunnerObstacleVehicleDamageBonus = 0.25f;

constexpr float PrivilegeAssaultReconDamageBonus = 0.3f;

constexpr int PrivilegeMachineGunnerMaxGauge = 20;

constexpr float PrivilegeSpecialistDamageBonus = 0.2f;
constexpr int PrivilegeSpecialistPenetrationBonus = 1;
constexpr float PrivilegeSpecialistPenetrationDamageBonus = 0.2f;

constexpr int PrivilegeDemolitionPenetrationBonus = 10;
constexpr float PrivilegeDemolitionPenetrationDamageBonus = 0.2f;
constexpr float PrivilegeDemolitionReloadSpeedBonus = 0.15f;

constexpr float PrivilegeMarksmanDamageBonus = 1.0f;

constexpr float PrivilegeCombatSniperFireRateBonus = 0.2f;

constexpr float PrivilegePyromaniacBurningDamageBonus = 0.75f;
constexpr int PrivilegePyromaniacFlameExplosionChance = 15;
constexpr float PrivilegePyromaniacFlameExplosionDamage = 200.0f;
constexpr float PrivilegePyromaniacFlameExplosionRadius = 7.5f;

constexpr float PrivilegeTechnicianSentryRedeployTimeBonus = 0.5f;
constexpr int PrivilegeTechnicianHealthHealOnSentryDead = 75;
constexpr int PrivilegeTechnicianArmorRepairOnSentryDead = 75;

constexpr float PrivilegeFieldMedicOverhealRate = 1.0f;

constexpr float PrivilegeSupportAmmoResupplyBonus = 0.8f;

constexpr float PrivilegeCQCSpecialistHealBonusValue = 10.0f;
constexpr float PrivilegeCQCSpecialistRepairBonusValue = 10.0f;

constexpr float PrivilegeShieldResistanceValue = 0.2f;

constexpr float PrivilegeCorpsmanDamageBoostValue = 0.2f;
constexpr int PrivilegeCorpsmanPenetrationBoostValue = 1;
constexpr float PrivilegeCorpsmanDamageResistanceBoostValue = 0.2f;
constexpr float PrivilegeCorpsmanBoostTime = 4.0f;

constexpr float PrivilegeTacticianGlobalDamageResistanceBonusValue = 0.15f;
constexpr float PrivilegeTacticianExtraEXPBonusValue = 0.5f;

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
float GetUpgradeRatio(Korvane::WeaponUpgradeType upgradeType);
}
