#include "game/modes/framework/mode_table.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"

namespace Korvane {
namespace {
using Names = decltype(I18N::LanguageScheme::gameMode);
using Texts = decltype(I18N::LanguageScheme::gameModeView);

using enum GameMode;
using enum GameModeType;
using enum LengthChoice;
using enum AbilityType;

// What makes helps useless.
constexpr Helps NoAmbush{DelayedResponse};
constexpr Helps NoDrops{HeavyResponse, DelayedResponse};
constexpr Helps NoBarrels{HeavyResponse, BarrelsOFun, DelayedResponse};
constexpr Helps OwnCover{HeavyResponse, TakeCover, BarrelsOFun, DelayedResponse};
constexpr Helps Unseen{HeavyResponse, TakeCover, BarrelsOFun};
constexpr Helps OnHisOwn{ExtraAmmo,     HeavyResponse,   BarrelsOFun,    TakeCover,   BackupPlan,
                         ReactiveArmor, DelayedResponse, ExplosivePouch, MedicalPouch};

constexpr ModeFacts Table[] = {
    {Bodycount, Classic, LengthAndSpeed, &Names::bodycount, &Texts::bodycountDescription, None,
     "city", "BattleMusics", Achievement::TheMountainOfCorpses, NoAmbush},
    {GunGame, Classic, LengthAndSpeed, &Names::gunGame, &Texts::gunGameDescription, Bodycount,
     "factory", "BattleMusics", Achievement::LetsRock, NoAmbush},
    {Onslaught, Classic, LengthAndSpeed, &Names::onslaught, &Texts::onslaughtDescription, GunGame,
     "train", "BattleMusics", Achievement::TheSlaughterhouse, NoAmbush},
    {Termination, Classic, Fixed, &Names::termination, &Texts::terminationDescription, Onslaught,
     "bunkers", "BattleMusics", Achievement::YouAreTerminated, NoAmbush},
    {TotallyRandomMess, Classic, LengthAndSpeed, &Names::TotallyRandomMess, &Texts::TotallyRandomMessDescription, Termination,
     "harbour", "BattleMusics", Achievement::RandomizedFun, NoAmbush},
    {PublicEnemy, Classic, Fixed, &Names::PublicEnemy, &Texts::PublicEnemyDescription, TotallyRandomMess,
     "city_evening", "BattleMusics", Achievement::PublicEnemy, OnHisOwn},
    {EliteBodycount, Classic, LengthAndSpeed, &Names::EliteBodycount, &Texts::EliteBodycountDescription, PublicEnemy,
     "night", "BattleMusics", Achievement::TheMountainOfEliteCorpses, NoAmbush},
    {PublicTermination, Classic, Fixed, &Names::PublicTermination, &Texts::PublicTerminationDescription, EliteBodycount,
     "city_storm", "BattleMusics", Achievement::IAmBack, OnHisOwn},
    {KillingField, Classic, LengthAndSpeed, &Names::KillingField, &Texts::KillingFieldDescription, PublicTermination,
     "forest_fog", "KillingFieldMusic", Achievement::Genocide, NoAmbush},
    {TrainAssault, Objective, Fixed, &Names::trainAssault, &Texts::trainAssaultDescription, ZombieGunGame,
     "rails", "TrainAssaultBattleMusics", Achievement::ChooChoo, NoAmbush},
    {WaveDefense, Objective, StandardOrInfinite, &Names::waveDefense, &Texts::waveDefenseDescription, TrainAssault,
     "yard", nullptr, Achievement::ThirteenHours, NoDrops},
    {PilotRescue, Objective, Fixed, &Names::pilotRescue, &Texts::pilotRescueDescription, WaveDefense,
     "coast", "PilotRescueMusic", Achievement::BlackHawkDown, NoDrops},
    {Siege, Objective, Fixed, &Names::Siege, &Texts::SiegeDescription, PilotRescue,
     "estate", "SiegeMusic", Achievement::SWAT, OwnCover},
    {Pursuit, Objective, Fixed, &Names::Pursuit, &Texts::PursuitDescription, Siege,
     "desert_evening", "PursuitMusic", Achievement::TheChaser, NoBarrels},
    {VIPEscort, Objective, Fixed, &Names::VIPEscort, &Texts::VIPEscortDescription, Pursuit,
     "canyon", "VIPEscortMusic", Achievement::Bodyguard, NoBarrels},
    {FrontLine, Tarvex, Fixed, &Names::frontLine, &Texts::frontLineDescription, TrainAssault,
     "quay", "FrontLineMusics_1", Achievement::AllYourBaseAreBelongToUs, OwnCover},
    {ArmoredStrike, Tarvex, Fixed, &Names::armoredStrike, &Texts::armoredStrikeDescription, FrontLine,
     "wheat", "ArmoredStrikeMusic", Achievement::Conquest, OwnCover},
    {Stronghold, Tarvex, StandardOrInfinite, &Names::Stronghold, &Texts::StrongholdDescription, ArmoredStrike,
     "pass", "ArmoredStrikeMusic", Achievement::Stronghold, OwnCover},
    {Overlord, Tarvex, Fixed, &Names::Overlord, &Texts::OverlordDescription, Stronghold,
     "beach", "OverlordMusic", Achievement::DDay, NoBarrels},
    {Extermination, Tarvex, Fixed, &Names::Extermination, &Texts::ExterminationDescription, Overlord,
     "valley", "ExterminationMusic", Achievement::Extermination, NoBarrels},
    {BaseInfiltration, Stealth, Fixed, &Names::BaseInfiltration, &Texts::BaseInfiltrationDescription, None,
     "night_drizzle", "BaseInfiltrationMusic", Achievement::TopSecret, Unseen},
    {Assassination, Stealth, Fixed, &Names::Assassination, &Texts::AssassinationDescription, BaseInfiltration,
     "rooftop", "AssassinationMusic", Achievement::Hitman, Unseen},
    {Sabotage, Stealth, Fixed, &Names::Sabotage, &Texts::SabotageDescription, Assassination,
     "factory_snow", "SabotageMusic", Achievement::Sabotage, Unseen},
    {SearchAndDestroy, Stealth, Fixed, &Names::SearchAndDestroy, &Texts::SearchAndDestroyDescription, Sabotage,
     "snow", "SearchAndDestroyMusic", Achievement::SearchAndDestroy, Unseen},
    {ZombieInvasion, Zombie, LengthAndSpeed, &Names::zombieInvasion, &Texts::zombieInvasionDescription, Termination,
     "night_rain", "ZombieBattleMusics", Achievement::Extinction, NoDrops},
    {ZombieGunGame, Zombie, LengthAndSpeed, &Names::zombieGunGame, &Texts::zombieGunGameDescription, ZombieInvasion,
     "forest_night", "ZombieBattleMusics", Achievement::GunGameZ, NoDrops},
    {TrainAssaultZ, Zombie, Fixed, &Names::trainAssaultZ, &Texts::trainAssaultZDescription, ZombieGunGame,
     "rails_snow", "TrainAssaultZMusic", Achievement::ZombieTrain, NoDrops},
    {WaveDefenseZ, Zombie, StandardOrInfinite, &Names::waveDefenseZ, &Texts::waveDefenseZDescription, TrainAssaultZ,
     "sawmill", nullptr, Achievement::NachtDerUntoten, NoDrops},
    {FrontLineZ, Zombie, Fixed, &Names::frontLineZ, &Texts::frontLineZDescription, WaveDefenseZ,
     "causeway", "FrontLineZMusic", Achievement::WorldWarZ, OwnCover},
    {PilotRescueZ, Zombie, Fixed, &Names::pilotRescueZ, &Texts::pilotRescueZDescription, FrontLineZ,
     "coast_night", "TrainAssaultZMusic", Achievement::GetToDaChoppa, NoDrops},
    {SiegeZ, Zombie, Fixed, &Names::SiegeZ, &Texts::SiegeZDescription, PilotRescueZ,
     "estate_dawn", "SiegeZMusic", Achievement::REC, OwnCover},
    {ZombieStreet, Zombie, Fixed, &Names::ZombieStreet, &Texts::ZombieStreetDescription, SiegeZ,
     "avenue", "ZombieStreetMusic", Achievement::ZombieHorde, NoBarrels},
    {UrbanDefenseZ, Zombie, Fixed, &Names::UrbanDefenseZ, &Texts::UrbanDefenseZDescription, ZombieStreet,
     "crossing", "ZombieStreetMusic", Achievement::TwentyEightDaysLater, NoBarrels},
    {Tutorial, Others, Fixed, &Names::tutorial, &Texts::tutorialDescription, None,
     "forest", "BattleMusics", std::nullopt, {}},
    {StealthTutorial, Others, Fixed, &Names::StealthTutorial, &Texts::StealthTutorialDescription, None,
     "factory_night", "AssassinationMusic", std::nullopt, {}},
    {ShootingRange, Others, Fixed, &Names::ShootingRange, &Texts::ShootingRangeDescription, None,
     "desert", "BattleMusics", std::nullopt, {}},
};

constexpr const ModeFacts* Find(GameMode mode)
{
    const auto* facts = std::ranges::find(Table, mode, &ModeFacts::Mode);
    return facts == std::end(Table) ? nullptr : facts;
}

#define MODE(number, name) static_assert(Find(name), #name " needs a row in the table above");
#define EARNED_MODE(number, name)                                                                                              \
    static_assert(Find(name) && Find(Find(name)->OpenedBy), #name " has to be earned: its row must name a mode that opens it");
#include "game/kinds/modes.inc"
}

std::span<const ModeFacts> Modes() { return Table; }

const ModeFacts* FindFacts(GameMode mode) { return Find(mode); }

const ModeFacts& FactsOf(GameMode mode)
{
    if (const auto* facts = FindFacts(mode))
        return *facts;
    throw Error("Invalid Game Mode: " + EnumName(mode));
}

std::optional<Content> LockOf(GameMode mode) { return EnumValue<Content>("GameMode" + EnumName(mode)); }
}
