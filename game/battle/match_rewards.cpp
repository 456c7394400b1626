#include "game/battle/match_rewards.h"

#include "game/equipment/gear_table.h"
#include "game/equipment/perk_table.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/player/skill_steps.h"

namespace Korvane {
namespace {
/// How a difficulty changes the rewards.
struct DifficultyFactors {
    float Base;         // multiplies the basic cash and experience
    float PerkBonus;    // multiplies the bonus experience of the perk
    float ExtraEXP;     // share of the basic experience that is added as extra experience
    float ExtraCash;    // share of the basic cash that is added as extra cash
};
constexpr DifficultyFactors FactorsByDifficulty[] = {
    // Base, PerkBonus, ExtraEXP, ExtraCash
    {0.7f, 0.25f, 0, 0},      // Easy
    {1, 0.5f, 0, 0},          // Normal
    {1, 1, 0.3f, 0.1f},       // Hard
    {1, 1, 0.4f, 0.125f},     // Extreme
    {1, 1, 0.6f, 0.15f},      // Nightmare
    {1, 1, 0.8f, 0.175f},     // UltraNightmare
    {1, 1, 0.95f, 0.185f},    // HellsHighway
};

// Bonuses, as shares of the reward that are added to it: 1 doubles it.
constexpr float SilentClearCash = 0.25f;
constexpr float SilentClearEXP = 1;
constexpr double EXPPerOnlinePlayer = 0.8;
constexpr double CashPerOnlinePlayer = 0.3;
constexpr float TaskForceEXP = 0.2f;

/// A hat or a back item that earns extra experience.
struct GearBonus {
    Equipment Item;
    float EXP;                                // share of the basic experience that is added
    std::optional<PerkType> Perk{};           // if set, the item only counts with this perk
    std::optional<GameEventType> Season{};    // if set, the item only counts during this event
};
constexpr GearBonus GearBonuses[] = {
    {Equipment::Hat_Cowboy, 0.1f, PerkType::Gunslinger},
    {Equipment::Hat_RiotHelmet, 0.1f, PerkType::Juggernaut},
    {Equipment::Hat_MilitaryHelmet, 0.1f, PerkType::Rifleman},
    {Equipment::Hat_SunGlasses, 0.1f, PerkType::Shotgunner},
    {Equipment::Hat_GasMask, 0.1f, PerkType::Pyromaniac},
    {Equipment::Hat_EngineerHelmet, 0.1f, PerkType::Technician},
    {Equipment::Hat_TankCrewHelmet, 0.1f},
    {Equipment::Hat_HelicopterPilotHelmet, 0.15f},
    {Equipment::Hat_OfficerCap, 0.2f},
    {Equipment::Hat_GarrisonCap, 0.2f},
    {Equipment::Hat_OfficerCapWhite, 0.2f},
    {Equipment::Hat_Beret, 0.25f},
    {Equipment::Hat_MilitaryHelmetWithSkullBandana, 0.3f},
    {Equipment::Hat_TacticalAssaultHelmet, 0.3f},
    {Equipment::Hat_PilotCap, 0.3f},
    {Equipment::Hat_TitaniumHelmet, 0.3f},
    {Equipment::Hat_TacticalHeadset, 0.3f},
    {Equipment::Hat_SantaHat, 0.5f, {}, GameEventType::Christmas},
    {Equipment::Hat_JackOLantern, 0.5f, {}, GameEventType::Halloween},
    {Equipment::Back_WinchesterRifle, 0.1f, PerkType::Gunslinger},
    {Equipment::Back_BallisticShield, 0.1f, PerkType::Juggernaut},
    {Equipment::Back_MilitaryBackpack, 0.1f, PerkType::Rifleman},
    {Equipment::Back_GrenadeBelt, 0.1f, PerkType::Shotgunner},
    {Equipment::Back_GrenadeBelt, 0.1f, PerkType::Demolition},
};

// Some hats and back items belong to a collection. With any perk, each of them earns extra cash and extra experience.
constexpr float CollectionBonus = 0.15f;    // share of the basic reward for each item
// clang-format off
constexpr Equipment CollectionHats[] = {
    Equipment::Hat_VietnamHelmet, Equipment::Hat_Stahlhelm, Equipment::Hat_SteelHelmet, Equipment::Hat_Pickelhaube,
    Equipment::Hat_MK1Helmet, Equipment::Hat_AdrianHelmet, Equipment::Hat_Sheriff, Equipment::Hat_Indian,
    Equipment::Hat_TacticalHelmet, Equipment::Hat_AdvancedTacticalHelmet, Equipment::Hat_DesertHelmetWithBandana,
    Equipment::Hat_ParatrooperHelmet, Equipment::Hat_TrenchAdrianHelmet, Equipment::Hat_TrenchStahlhelm,
    Equipment::Hat_ArcticMilitaryHelmet, Equipment::Hat_CommandoHelmet, Equipment::Hat_RaidersHelmet,
    Equipment::Hat_RaidersGasMask, Equipment::Hat_HeavyFireTeamHelmet, Equipment::Hat_NightOpsHelmet,
    Equipment::Hat_LawEnforcersCap, Equipment::Hat_Mafia, Equipment::Hat_JungleTarvexHat, Equipment::Hat_FutureTarvexHelmet};
// clang-format on

constexpr int64_t MaxReward = 10'000'000;    // for each field of `MatchRewards`

/// The rewards while they are calculated: the basic ones for kills and victory, and the extra ones, to which most bonuses are added. They
/// have more bits than `MatchRewards`, so that they can't overflow.
struct RewardSums {
    int64_t BasicCash = 0, ExtraCash = 0, BasicEXP = 0, ExtraEXP = 0;
};

/// Returns the product, rounded towards 0.
int64_t Multiply(int64_t amount, float factor) { return static_cast<int64_t>(static_cast<float>(amount) * factor); }

MatchRewards Limited(const RewardSums& sums)
{
    const auto limited = [](int64_t sum) { return static_cast<int>(std::clamp(sum, int64_t{0}, MaxReward)); };
    return {limited(sums.BasicCash), limited(sums.ExtraCash), limited(sums.BasicEXP), limited(sums.ExtraEXP)};
}

float ClearRewardFactor(GameLength length)
{
    switch (length) {
    case GameLength::VeryShort: return 0.15f;
    case GameLength::Short: return 0.3f;
    case GameLength::Long: return 0.75f;    // the game's balance: less than for `Standard` and for `VeryLong`
    default: return 1;
    }
}

/// Multiplies the basic rewards by the factors of the difficulty, and sets the extra rewards.
void ApplyDifficulty(RewardSums& sums, const MatchFacts& match)
{
    constexpr DifficultyFactors unknownDifficulty{.Base = 1, .PerkBonus = 1, .ExtraEXP = 0, .ExtraCash = 0};
    const auto index = static_cast<size_t>(match.Difficulty);
    const auto& factors = index < std::size(FactorsByDifficulty) ? FactorsByDifficulty[index] : unknownDifficulty;
    sums.BasicCash = Multiply(sums.BasicCash, factors.Base);
    sums.BasicEXP = Multiply(sums.BasicEXP, factors.Base);
    sums.ExtraCash = match.BountyCash + Multiply(sums.BasicCash, factors.ExtraCash);
    sums.ExtraEXP = match.BountyEXP + Multiply(sums.BasicEXP, factors.ExtraEXP) + Multiply(match.PerkBonusEXP, factors.PerkBonus);
}

/// Adds the bonus for a mission that was cleared without an alarm.
void AddSilentClear(RewardSums& sums, PerkType perk)
{
    sums.BasicCash += Multiply(sums.BasicCash, SilentClearCash);
    sums.BasicEXP += Multiply(sums.BasicEXP, SilentClearEXP);
    const PerkData perkOfAnyLevel{.perkType = perk};    // the level doesn't change this bonus
    const float perkBonus = PerkChange(perkOfAnyLevel, PerkStat::StealthEXP);
    sums.ExtraEXP += Multiply(sums.ExtraEXP, perkBonus);
    sums.BasicEXP += Multiply(sums.BasicEXP, perkBonus);
}

/// Whether the back item earns the same bonus as the hats in `CollectionHats`. `Equipment` lists these back items one after the other.
bool IsCollectionPack(Equipment pack) { return pack >= Equipment::Back_RadioPack && pack <= Equipment::Back_FutureTarvexBackpack; }

/// Adds the bonuses for the player's hat and back item: extra EXP, and also extra cash for the hats in `CollectionHats` and the back items
/// of `IsCollectionPack`.
void AddHatAndBackBonuses(RewardSums& sums, const MatchFacts& match)
{
    const auto& loadout = match.Loadout;
    for (const auto& bonus : GearBonuses) {
        const bool isWorn = bonus.Item == loadout.Hat || bonus.Item == loadout.Back;
        const bool fitsPerk = !bonus.Perk || bonus.Perk == loadout.PerkType;
        const bool fitsSeason = !bonus.Season || bonus.Season == match.Season;
        if (isWorn && fitsPerk && fitsSeason)
            sums.ExtraEXP += Multiply(sums.BasicEXP, bonus.EXP);
    }
    const auto addCollectionBonus = [&sums] {
        sums.ExtraCash += Multiply(sums.BasicCash, CollectionBonus);
        sums.ExtraEXP += Multiply(sums.BasicEXP, CollectionBonus);
    };
    if (std::ranges::count(CollectionHats, loadout.Hat) > 0)
        addCollectionBonus();
    if (IsCollectionPack(loadout.Back))
        addCollectionBonus();
}

/// Raises the extra experience so far, once for each player in the room who has the privilege of the perk `Tactician`.
void AddTacticianBonuses(RewardSums& sums, int privilegedTacticians)
{
    const float share = PrivilegeChange(PerkType::Tactician, PerkStat::TeamEXP);
    for (int i = 0; i < privilegedTacticians; ++i)
        sums.ExtraEXP += Multiply(sums.ExtraEXP, share);
}

/// Adds the bonuses for the season and for the player's gear. Each one is a share of the basic experience.
void AddSeasonAndGearBonuses(RewardSums& sums, const MatchFacts& match)
{
    if (match.Season) {
        const bool isChristmas = *match.Season == GameEventType::Christmas;
        const auto& event = isChristmas ? GameSettings::GameEvents::Christmas : GameSettings::GameEvents::Halloween;
        sums.ExtraEXP += Multiply(sums.BasicEXP, event.EventBonusEXP);
    }
    for (const float share : GearBonusesOf(match.Loadout, GearStat::EXP))
        sums.ExtraEXP += Multiply(sums.BasicEXP, share);
}

/// Adds the bonuses that raise both the basic and the extra experience.
void AddBonusesOnAllEXP(RewardSums& sums, const MatchFacts& match)
{
    const auto raiseBoth = [&sums](float share) {
        sums.ExtraEXP += Multiply(sums.ExtraEXP, share);
        sums.BasicEXP += Multiply(sums.BasicEXP, share);
    };
    if (match.HasVeteran)
        raiseBoth(GameSettings::AbilityVeteranBonusValue);
    if (match.HasKnowledgeBoost) {
        sums.ExtraEXP *= 2;
        sums.BasicEXP *= 2;
    }
    if (match.IsTaskForceMember)
        raiseBoth(TaskForceEXP);
}

/// Adds the bonuses for each player in the room.
void AddOnlineBonuses(RewardSums& sums, int players)
{
    // Not with `Multiply`: it calculates in `float`, which is too inexact for these products.
    sums.ExtraEXP += static_cast<int64_t>(static_cast<double>(players * sums.BasicEXP) * EXPPerOnlinePlayer);
    sums.ExtraCash += static_cast<int64_t>(static_cast<double>(players * sums.BasicCash) * CashPerOnlinePlayer);
}

/// Adds the bonuses of two skills. Each level adds a share of the extra cash or the extra experience so far, but none of the basic rewards.
void AddSkillBonuses(RewardSums& sums, const MatchFacts& match)
{
    const float cashPerLevel = SkillStepOf(Skill::Richman).BonusPerLevel;
    const float expPerLevel = SkillStepOf(Skill::MilitarySchool).BonusPerLevel;
    sums.ExtraCash += Multiply(sums.ExtraCash * match.RichmanLevel, cashPerLevel);
    sums.ExtraEXP += Multiply(sums.ExtraEXP * match.MilitarySchoolLevel, expPerLevel);
}
}

/// Limits the facts to what is possible in this play time, because a manipulated master could send any numbers.
void LimitByPlayTime(MatchFacts& match, float seconds)
{
    // The most that a match can bring in a second. In the fastest battles, players make less than two kills a second.
    constexpr float maxKills = 5;
    constexpr float maxCash = 10;
    constexpr float maxEXP = 40;
    constexpr float maxPickUps = 1;
    constexpr float minSeconds = 30;    // shorter matches get the limits of a match of this length
    constexpr float maxLimit = 1e9f;    // keeps the limits within the range of `int`
    seconds = std::max(seconds, minSeconds);
    const auto limit = [=](int& value, float maxPerSecond) {
        value = std::clamp(value, 0, static_cast<int>(std::min(seconds * maxPerSecond, maxLimit)));
    };
    // In modes that pay much cash for a kill, fewer kills count, so that their cash doesn't exceed `maxCash`.
    const float killCash = match.RewardOfMode.KillCash;
    const float maxPaidKills = killCash > 0 ? std::min(maxKills, maxCash / killCash) : maxKills;
    limit(match.PaidKills, maxPaidKills);
    limit(match.KillsForLifetimeTotal, maxKills);
    limit(match.BountyCash, maxCash);
    limit(match.BountyEXP, maxEXP);
    limit(match.PerkBonusEXP, maxEXP);
    limit(match.CollectedCashItems, maxPickUps);
}

/// Returns the cash and the experience that the player gets for the match. The order of the steps matters, because each bonus is a share of
/// the sums so far.
MatchRewards CalculateRewards(const MatchFacts& match)
{
    RewardSums sums{.BasicCash = Multiply(match.PaidKills, match.RewardOfMode.KillCash),
                    .BasicEXP = Multiply(match.PaidKills, match.RewardOfMode.KillEXP)};
    if (HasTrait(match.GameMode, ModeTrait::Lesson)) {    // lessons bring none of the bonuses below
        if (match.GameMode == GameMode::Tutorial) {       // it is only paid when it has been cleared
            sums.BasicCash += match.RewardOfMode.ClearCash;
            sums.BasicEXP += match.RewardOfMode.ClearEXP;
        }
        return Limited(sums);
    }

    if (match.IsCleared) {
        sums.BasicCash += Multiply(match.RewardOfMode.ClearCash, ClearRewardFactor(match.GameLength));
        sums.BasicEXP += Multiply(match.RewardOfMode.ClearEXP, ClearRewardFactor(match.GameLength));
    }
    ApplyDifficulty(sums, match);
    if (match.IsCleared && match.IsInStealth)
        AddSilentClear(sums, match.Loadout.PerkType);

    AddOnlineBonuses(sums, match.OnlinePlayers);    // 0 players in a single-player match
    sums.ExtraEXP += Multiply(sums.BasicEXP, match.RewardBoost);
    sums.ExtraCash += Multiply(sums.BasicCash, match.RewardBoost);
    sums.ExtraCash += GameSettings::ItemCashAmount * match.CollectedCashItems;
    AddSkillBonuses(sums, match);
    AddHatAndBackBonuses(sums, match);
    AddTacticianBonuses(sums, match.PrivilegedTacticians);
    AddSeasonAndGearBonuses(sums, match);
    AddBonusesOnAllEXP(sums, match);
    return Limited(sums);
}
}
