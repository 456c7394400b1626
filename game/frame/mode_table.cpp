#include "game/frame/mode_table.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"
#include "game/frame/language_manager.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"

namespace Korvane {
namespace {
constexpr const auto& Names = LanguageManager::Data().gameMode;
constexpr const auto& Texts = LanguageManager::Data().gameModeView;
constexpr const auto& Game = LanguageManager::Data().game;

using enum GameMode;
using enum GameModeType;
using enum LengthChoice;
using enum AbilityType;
using enum ModeTrait;

// Each set contains the abilities that have no effect in a mode, and is named after what the mode lacks. Without an alarm,
// `DelayedResponse` has no effect; without weapons that enemies drop, `HeavyResponse`; without cover, `TakeCover`; without explosive
// barrels, `BarrelsOFun`.
constexpr EnumSet<AbilityType> NoAlarm{DelayedResponse};
constexpr EnumSet<AbilityType> NoAlarmOrDrops{DelayedResponse, HeavyResponse};
constexpr EnumSet<AbilityType> NoAlarmDropsOrCover{DelayedResponse, HeavyResponse, TakeCover};
constexpr EnumSet<AbilityType> NoAlarmDropsCoverOrBarrels{DelayedResponse, HeavyResponse, TakeCover, BarrelsOFun};
constexpr EnumSet<AbilityType> NoDropsCoverOrBarrels{HeavyResponse, TakeCover, BarrelsOFun};
// For modes in which only `Veteran` has an effect.
constexpr EnumSet<AbilityType> AllButVeteran{ExtraAmmo,     HeavyResponse,   BarrelsOFun,    TakeCover,   BackupPlan,
                                             ReactiveArmor, DelayedResponse, ExplosivePouch, MedicalPouch};

constexpr int LowSoulChance = 10;    // percent; for modes with many enemies

// clang-format off
// Each row has the fields of `ModeFacts`, in the same order:
//     mode, tab, length, name, description, mode that unlocks it,
//     place, music, achievement, useless abilities,
//     mission, {cash for clearing, EXP for clearing, cash for each kill, EXP for each kill}, traits, chance of souls
constexpr ModeFacts Table[] = {
    {Bodycount, Classic, LengthAndSpeed, &Names.bodycount, &Texts.bodycountDescription, None,
     "city", "BattleMusics", Achievement::TheMountainOfCorpses, NoAlarm,
     &Game.bodycountMission, {50, 150, 1.25f, 2}, {UnlocksLengthAndSpeed, Ranked}},
    {GunGame, Classic, LengthAndSpeed, &Names.gunGame, &Texts.gunGameDescription, Bodycount,
     "factory", "BattleMusics", Achievement::LetsRock, NoAlarmOrDrops,
     &Game.gunGameMission, {50, 150, 1.25f, 2}, {UnlocksLengthAndSpeed, Ranked, HandsOutWeapons}},
    {Onslaught, Classic, LengthAndSpeed, &Names.onslaught, &Texts.onslaughtDescription, GunGame,
     "train", "BattleMusics", Achievement::TheSlaughterhouse, NoAlarm,
     &Game.onslaughtMission, {50, 150, 1.25f, 2}, {UnlocksLengthAndSpeed, Ranked}},
    {Termination, Classic, Fixed, &Names.termination, &Texts.terminationDescription, Onslaught,
     "bunkers", "BattleMusics", Achievement::YouAreTerminated, NoAlarm,
     &Game.terminationMission, {100, 300, 1.25f, 2}, {Ranked}},
    {TotallyRandomMess, Classic, LengthAndSpeed, &Names.TotallyRandomMess, &Texts.TotallyRandomMessDescription, Termination,
     "harbour", "BattleMusics", Achievement::RandomizedFun, NoAlarmOrDrops,
     &Game.TotallyRandomMessMission, {50, 150, 1.25f, 2}, {UnlocksLengthAndSpeed, Ranked}},
    {PublicEnemy, Classic, Fixed, &Names.PublicEnemy, &Texts.PublicEnemyDescription, TotallyRandomMess,
     "city_evening", "BattleMusics", Achievement::PublicEnemy, AllButVeteran,
     &Game.PublicEnemyMission, {150, 500, 15, 125}, {ContinuesWithoutPlayers, HandsOutWeapons}},
    {EliteBodycount, Classic, LengthAndSpeed, &Names.EliteBodycount, &Texts.EliteBodycountDescription, PublicEnemy,
     "night", "BattleMusics", Achievement::TheMountainOfEliteCorpses, NoAlarmOrDrops,
     &Game.EliteBodycountMission, {75, 300, 1.5f, 3}, {}},
    {PublicTermination, Classic, Fixed, &Names.PublicTermination, &Texts.PublicTerminationDescription, EliteBodycount,
     "city_storm", "BattleMusics", Achievement::IAmBack, AllButVeteran,
     &Game.PublicTerminationMission1, {100, 200, 15, 50}, {ContinuesWithoutPlayers, HandsOutWeapons}},
    {KillingField, Classic, LengthAndSpeed, &Names.KillingField, &Texts.KillingFieldDescription, PublicTermination,
     "forest_fog", "KillingFieldMusic", Achievement::Genocide, NoAlarm,
     &Game.KillingFieldMission, {60, 200, 1.25f, 2}, {}},
    {TrainAssault, Objective, Fixed, &Names.trainAssault, &Texts.trainAssaultDescription, ZombieGunGame,
     "rails", "TrainAssaultBattleMusics", Achievement::ChooChoo, NoAlarm,
     &Game.trainAssaultMission1, {125, 300, 1, 1}, {Ranked}, LowSoulChance},
    {WaveDefense, Objective, StandardOrInfinite, &Names.waveDefense, &Texts.waveDefenseDescription, TrainAssault,
     "yard", nullptr, Achievement::ThirteenHours, NoAlarmOrDrops,
     &Game.waveDefenseMission, {125, 300, 0.5f, 1}, {Ranked, HandsOutWeapons}},
    {PilotRescue, Objective, Fixed, &Names.pilotRescue, &Texts.pilotRescueDescription, WaveDefense,
     "coast", "PilotRescueMusic", Achievement::BlackHawkDown, NoAlarmOrDrops,
     &Game.pilotRescueMission1, {125, 300, 0.5f, 0.5f}, {Ranked}, LowSoulChance},
    {Siege, Objective, Fixed, &Names.Siege, &Texts.SiegeDescription, PilotRescue,
     "estate", "SiegeMusic", Achievement::SWAT, NoAlarmDropsCoverOrBarrels,
     &Game.SiegeMission, {200, 400, 1, 1}, {Ranked}},
    {Pursuit, Objective, Fixed, &Names.Pursuit, &Texts.PursuitDescription, Siege,
     "desert_evening", "PursuitMusic", Achievement::TheChaser, NoAlarmOrDrops,
     &Game.PursuitMission, {50, 75, 15, 50}, {}},
    {VIPEscort, Objective, Fixed, &Names.VIPEscort, &Texts.VIPEscortDescription, Pursuit,
     "canyon", "VIPEscortMusic", Achievement::Bodyguard, NoAlarmOrDrops,
     &Game.VIPEscortMission, {100, 300, 1, 2}, {}},
    {FrontLine, Tarvex, Fixed, &Names.frontLine, &Texts.frontLineDescription, TrainAssault,
     "quay", "FrontLineMusics_1", Achievement::AllYourBaseAreBelongToUs, NoAlarmDropsCoverOrBarrels,
     &Game.frontLineMission, {75, 300, 0.5f, 1}, {Ranked}},
    {ArmoredStrike, Tarvex, Fixed, &Names.armoredStrike, &Texts.armoredStrikeDescription, FrontLine,
     "wheat", "ArmoredStrikeMusic", Achievement::Conquest, NoAlarmDropsCoverOrBarrels,
     &Game.armoredStrikeMission, {75, 450, 0.5f, 1}, {ContinuesWithoutPlayers, Ranked}},
    {Stronghold, Tarvex, StandardOrInfinite, &Names.Stronghold, &Texts.StrongholdDescription, ArmoredStrike,
     "pass", "ArmoredStrikeMusic", Achievement::Stronghold, NoAlarmDropsCoverOrBarrels,
     &Game.StrongholdMission, {100, 450, 1, 2}, {ContinuesWithoutPlayers, Ranked}},
    {Overlord, Tarvex, Fixed, &Names.Overlord, &Texts.OverlordDescription, Stronghold,
     "beach", "OverlordMusic", Achievement::DDay, NoAlarmOrDrops,
     &Game.OverlordMission, {50, 400, 0.5f, 1}, {}},
    {Extermination, Tarvex, Fixed, &Names.Extermination, &Texts.ExterminationDescription, Overlord,
     "valley", "ExterminationMusic", Achievement::Extermination, NoAlarmOrDrops,
     &Game.ExterminationMission, {150, 600, 1, 2}, {ContinuesWithoutPlayers}},
    {BaseInfiltration, Stealth, Fixed, &Names.BaseInfiltration, &Texts.BaseInfiltrationDescription, None,
     "night_drizzle", "BaseInfiltrationMusic", Achievement::TopSecret, NoDropsCoverOrBarrels,
     &Game.BaseInfiltrationMission, {100, 200, 0.75f, 1.5f}, {Ranked}},
    {Assassination, Stealth, Fixed, &Names.Assassination, &Texts.AssassinationDescription, BaseInfiltration,
     "rooftop", "AssassinationMusic", Achievement::Hitman, NoDropsCoverOrBarrels,
     &Game.AssassinationMission, {75, 150, 0.75f, 1.5f}, {}},
    {Sabotage, Stealth, Fixed, &Names.Sabotage, &Texts.SabotageDescription, Assassination,
     "factory_snow", "SabotageMusic", Achievement::Sabotage, NoDropsCoverOrBarrels,
     &Game.SabotageMission, {75, 200, 0.75f, 1.5f}, {}},
    {SearchAndDestroy, Stealth, Fixed, &Names.SearchAndDestroy, &Texts.SearchAndDestroyDescription, Sabotage,
     "snow", "SearchAndDestroyMusic", Achievement::SearchAndDestroy, NoDropsCoverOrBarrels,
     &Game.SearchAndDestroyMission, {75, 300, 0.75f, 1.5f}, {}},
    {ZombieInvasion, Zombie, LengthAndSpeed, &Names.zombieInvasion, &Texts.zombieInvasionDescription, Termination,
     "night_rain", "ZombieBattleMusics", Achievement::Extinction, NoAlarmDropsOrCover,
     &Game.zombieInvasionMission, {15, 50, 0.75f, 1}, {CountsZombieKills, UnlocksLengthAndSpeed, Ranked}},
    {ZombieGunGame, Zombie, LengthAndSpeed, &Names.zombieGunGame, &Texts.zombieGunGameDescription, ZombieInvasion,
     "forest_night", "ZombieBattleMusics", Achievement::GunGameZ, NoAlarmDropsOrCover,
     &Game.zombieGunGameMission, {15, 50, 0.75f, 1}, {CountsZombieKills, UnlocksLengthAndSpeed, Ranked, HandsOutWeapons}},
    {TrainAssaultZ, Zombie, Fixed, &Names.trainAssaultZ, &Texts.trainAssaultZDescription, ZombieGunGame,
     "rails_snow", "TrainAssaultZMusic", Achievement::ZombieTrain, NoAlarmOrDrops,
     &Game.trainAssaultZMission1, {100, 300, 0.25f, 0.5f}, {CountsZombieKills, Ranked}, LowSoulChance},
    {WaveDefenseZ, Zombie, StandardOrInfinite, &Names.waveDefenseZ, &Texts.waveDefenseZDescription, TrainAssaultZ,
     "sawmill", nullptr, Achievement::NachtDerUntoten, NoAlarmDropsOrCover,
     &Game.waveDefenseZMission, {50, 300, 0.25f, 0.5f}, {CountsZombieKills, Ranked, HandsOutWeapons}},
    {FrontLineZ, Zombie, Fixed, &Names.frontLineZ, &Texts.frontLineZDescription, WaveDefenseZ,
     "causeway", "FrontLineZMusic", Achievement::WorldWarZ, NoAlarmDropsCoverOrBarrels,
     &Game.frontLineZMission, {30, 300, 0.25f, 0.5f}, {CountsZombieKills, Ranked}},
    {PilotRescueZ, Zombie, Fixed, &Names.pilotRescueZ, &Texts.pilotRescueZDescription, FrontLineZ,
     "coast_night", "TrainAssaultZMusic", Achievement::GetToDaChoppa, NoAlarmDropsOrCover,
     &Game.pilotRescueMission1, {50, 300, 0.25f, 0.5f}, {Ranked}, LowSoulChance},
    {SiegeZ, Zombie, Fixed, &Names.SiegeZ, &Texts.SiegeZDescription, PilotRescueZ,
     "estate_dawn", "SiegeZMusic", Achievement::REC, NoAlarmDropsCoverOrBarrels,
     &Game.SiegeZMission, {100, 300, 0.25f, 0.5f}, {Ranked}},
    {ZombieStreet, Zombie, Fixed, &Names.ZombieStreet, &Texts.ZombieStreetDescription, SiegeZ,
     "avenue", "ZombieStreetMusic", Achievement::ZombieHorde, NoAlarmDropsOrCover,
     &Game.ZombieStreetMission, {100, 200, 0.25f, 0.5f}, {}, LowSoulChance},
    {UrbanDefenseZ, Zombie, Fixed, &Names.UrbanDefenseZ, &Texts.UrbanDefenseZDescription, ZombieStreet,
     "crossing", "ZombieStreetMusic", Achievement::TwentyEightDaysLater, NoAlarmDropsOrCover,
     &Game.UrbanDefenseZMission, {100, 600, 0.25f, 0.5f}, {}},
    {Tutorial, Others, Fixed, &Names.tutorial, &Texts.tutorialDescription, None,
     "forest", "BattleMusics", std::nullopt, {},
     nullptr, {800, 200, 0, 0}, {Lesson, Practice, ContinuesWithoutPlayers}},
    {StealthTutorial, Others, Fixed, &Names.StealthTutorial, &Texts.StealthTutorialDescription, None,
     "factory_night", "AssassinationMusic", std::nullopt, {},
     nullptr, {}, {Lesson, ContinuesWithoutPlayers}},
    {ShootingRange, Others, Fixed, &Names.ShootingRange, &Texts.ShootingRangeDescription, None,
     "desert", "BattleMusics", std::nullopt, {},
     nullptr, {}, {Practice, ContinuesWithoutPlayers}},
};
// clang-format on

constexpr const ModeFacts* Find(GameMode mode)
{
    const auto* facts = std::ranges::find(Table, mode, &ModeFacts::Mode);
    return facts == std::end(Table) ? nullptr : facts;
}

#define MODE(number, name) static_assert(Find(name), #name " needs a row in the table above");
#define EARNED_MODE(number, name)                                                                                                          \
    static_assert(Find(name) && Find(Find(name)->UnlockedBy), #name " is an EARNED_MODE: its row must name the mode that unlocks it");
#include "game/kinds/modes.inc"
}

std::span<const ModeFacts> Modes() { return Table; }

const ModeFacts* FindModeFacts(GameMode mode) { return Find(mode); }

const ModeFacts& FactsOf(GameMode mode)
{
    if (const auto* facts = FindModeFacts(mode))
        return *facts;
    throw Error("Invalid Game Mode: " + EnumName(mode));
}

bool HasTrait(GameMode mode, ModeTrait trait)
{
    const auto* facts = FindModeFacts(mode);
    return facts && facts->Is(trait);
}

std::optional<Content> RequiredContentOf(GameMode mode) { return EnumValue<Content>("GameMode" + EnumName(mode)); }
}
