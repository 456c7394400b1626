#include "game/battle/match_rewards.h"

#include "game/equipment/gear_table.h"
#include "game/equipment/perk_table.h"
#include "game/frame/game_settings.h"
#include "game/kinds/items.h"
#include "game/kinds/modes.h"
#include "game/player/skill_steps.h"

namespace Korvane {
namespace {
/// What each difficulty does to the rewards: it scales the bases and what the perk earned, then adds shares of the bases.
struct DifficultyPay {
    float Base, PerkBonus, ExtraEXP, ExtraCash;
};
constexpr DifficultyPay PayByDifficulty[] = {
    {0.7f, 0.25f, 0, 0},      // Easy
    {1, 0.5f, 0, 0},          // Normal
    {1, 1, 0.3f, 0.1f},       // Hard
    {1, 1, 0.4f, 0.125f},     // Extreme
    {1, 1, 0.6f, 0.15f},      // Nightmare
    {1, 1, 0.8f, 0.175f},     // UltraNightmare
    {1, 1, 0.95f, 0.185f},    // HellsHighway
};

constexpr float SilentClearCash = 0.25f, SilentClearEXP = 1;
constexpr double RoomEXP = 0.8, RoomCash = 0.3;    // for each player in the room
constexpr float TaskForceEXP = 0.2f;

/// Hats and packs that pay, in shares of the bases. Some only for their own trade, or in their season.
struct GearBonus {
    Equipment Item;
    float EXP;
    std::optional<PerkType> Perk{};
    std::optional<GameEventType> Season{};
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

/// The collection pays cash and experience to everybody: these hats, and all packs from the radio on.
constexpr float CollectionShare = 0.15f;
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

constexpr int64_t MostPaid = 10'000'000;    // of each kind, for one match

/// The rewards while they grow.
struct Sums {
    int64_t RewardCash = 0, ExtraCash = 0, RewardEXP = 0, ExtraEXP = 0;
};

/// Whole coins and points only.
int64_t Share(int64_t of, float part) { return static_cast<int64_t>(static_cast<float>(of) * part); }

MatchRewards Paid(const Sums& pay)
{
    const auto paid = [](int64_t sum) { return static_cast<int>(std::clamp(sum, int64_t{0}, MostPaid)); };
    return {paid(pay.RewardCash), paid(pay.ExtraCash), paid(pay.RewardEXP), paid(pay.ExtraEXP)};
}

float LengthFactor(GameLength length)
{
    switch (length) {
    case GameLength::VeryShort: return 0.15f;
    case GameLength::Short: return 0.3f;
    case GameLength::Long: return 0.75f;
    default: return 1;
    }
}

void AddDifficulty(Sums& pay, const MatchFacts& match)
{
    const auto place = static_cast<size_t>(match.Difficulty);
    const DifficultyPay change = place < std::size(PayByDifficulty) ? PayByDifficulty[place] : DifficultyPay{1, 1, 0, 0};
    pay.RewardCash = Share(pay.RewardCash, change.Base);
    pay.RewardEXP = Share(pay.RewardEXP, change.Base);
    pay.ExtraCash = match.ExtraCashReward + Share(pay.RewardCash, change.ExtraCash);
    pay.ExtraEXP = match.ExtraEXPReward + Share(pay.RewardEXP, change.ExtraEXP) + Share(match.PerkBonusEXP, change.PerkBonus);
}

void AddSilentClear(Sums& pay, PerkType perk)
{
    pay.RewardCash += Share(pay.RewardCash, SilentClearCash);
    pay.RewardEXP += Share(pay.RewardEXP, SilentClearEXP);
    const float more = PerkChange({.perkType = perk}, PerkStat::SilentEXP);
    pay.ExtraEXP += Share(pay.ExtraEXP, more);
    pay.RewardEXP += Share(pay.RewardEXP, more);
}

void AddGear(Sums& pay, const MatchFacts& match)
{
    const auto& loadout = match.Loadout;
    for (const auto& bonus : GearBonuses) {
        if ((bonus.Item == loadout.Hat || bonus.Item == loadout.Back) && (!bonus.Perk || bonus.Perk == loadout.PerkType) &&
            (!bonus.Season || bonus.Season == match.Season))
            pay.ExtraEXP += Share(pay.RewardEXP, bonus.EXP);
    }
    const bool hasHat = std::find(std::begin(CollectionHats), std::end(CollectionHats), loadout.Hat) != std::end(CollectionHats);
    const bool hasPack = loadout.Back >= Equipment::Back_RadioPack && loadout.Back <= Equipment::Back_FutureTarvexBackpack;
    for (int i = 0; i < hasHat + hasPack; ++i) {
        pay.ExtraCash += Share(pay.RewardCash, CollectionShare);
        pay.ExtraEXP += Share(pay.RewardEXP, CollectionShare);
    }
}

/// Experience only, from here on.
void AddTraining(Sums& pay, const MatchFacts& match)
{
    using namespace GameSettings;
    for (int i = 0; i < match.PrivilegedTacticians; ++i)
        pay.ExtraEXP += Share(pay.ExtraEXP, PrivilegeChange(PerkType::Tactician, PerkStat::TeamEXP));
    if (match.Season) {
        const bool isChristmas = *match.Season == GameEventType::Christmas;
        const auto& event = isChristmas ? GameSettings::GameEvents::Christmas : GameSettings::GameEvents::Halloween;
        pay.ExtraEXP += Share(pay.RewardEXP, event.EventBonusEXP);
    }
    for (const float share : GearChanges(match.Loadout, GearStat::EXP))
        pay.ExtraEXP += Share(pay.RewardEXP, share);

    const auto raise = [&](float part) {
        pay.ExtraEXP += Share(pay.ExtraEXP, part);
        pay.RewardEXP += Share(pay.RewardEXP, part);
    };
    if (match.HasVeteran)
        raise(AbilityVeteranBonusValue);
    if (match.HasKnowledgeBoost) {
        pay.ExtraEXP *= 2;
        pay.RewardEXP *= 2;
    }
    if (match.IsTaskForceMember)
        raise(TaskForceEXP);
}
}

void LimitToTime(MatchFacts& match, float seconds)
{
    constexpr float MostCash = 10, MostEXP = 40;    // a second: several times what the wildest battle pays
    constexpr float MostKills = 5;                  // a second: the wildest battle brings less than two
    constexpr float MostPickUps = 1;                // a second
    constexpr float ShortestMatch = 30;             // seconds: who wins sooner is paid as if it had taken so long
    seconds = std::max(seconds, ShortestMatch);
    const auto limit = [seconds](int& value, float aSecond) {
        value = std::clamp(value, 0, static_cast<int>(std::min(seconds * aSecond, 1e9f)));
    };
    limit(match.Kills, match.Pays.KillCash > 0 ? std::min(MostKills, MostCash / match.Pays.KillCash) : MostKills);
    limit(match.LifetimeKills, MostKills);
    limit(match.ExtraCashReward, MostCash);
    limit(match.ExtraEXPReward, MostEXP);
    limit(match.PerkBonusEXP, MostEXP);
    limit(match.CollectedCash, MostPickUps);
}

/// Each step builds on the sums of those before it, so their order is part of the result.
MatchRewards CalculateRewards(const MatchFacts& match)
{
    Sums pay{.RewardCash = Share(match.Kills, match.Pays.KillCash), .RewardEXP = Share(match.Kills, match.Pays.KillEXP)};
    if (match.GameMode == GameMode::Tutorial) {
        pay.RewardCash += match.Pays.ClearCash;
        pay.RewardEXP += match.Pays.ClearEXP;
    }
    if (HasTrait(match.GameMode, ModeTrait::Lesson))
        return Paid(pay);

    if (match.IsCleared) {
        pay.RewardCash += Share(match.Pays.ClearCash, LengthFactor(match.GameLength));
        pay.RewardEXP += Share(match.Pays.ClearEXP, LengthFactor(match.GameLength));
    }
    AddDifficulty(pay, match);
    if (match.IsCleared && match.IsInStealth)
        AddSilentClear(pay, match.Loadout.PerkType);

    pay.ExtraEXP += static_cast<int64_t>(static_cast<double>(match.OnlinePlayers * pay.RewardEXP) * RoomEXP);
    pay.ExtraCash += static_cast<int64_t>(static_cast<double>(match.OnlinePlayers * pay.RewardCash) * RoomCash);
    pay.ExtraEXP += Share(pay.RewardEXP, match.RewardBoost);
    pay.ExtraCash += Share(pay.RewardCash, match.RewardBoost) + GameSettings::ItemCashAmount * match.CollectedCash;
    pay.ExtraCash += Share(pay.ExtraCash * match.RichmanLevel, StepOf(Skill::Richman).Given);
    pay.ExtraEXP += Share(pay.ExtraEXP * match.MilitarySchoolLevel, StepOf(Skill::MilitarySchool).Given);
    AddGear(pay, match);
    AddTraining(pay, match);
    return Paid(pay);
}
}
