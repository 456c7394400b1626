#include "game/menus/game_mode_offers.h"

#include "engine/core/enum_name.h"
#include "engine/core/error.h"

namespace Korvane {
namespace {
using Texts = decltype(I18N::LanguageScheme::gameModeView);

using enum GameMode;
using enum GameModeType;
using enum LengthChoice;

constexpr GameModeOffer Offers[] = {
    {Bodycount, Classic, LengthAndSpeed, &Texts::bodycountDescription},
    {GunGame, Classic, LengthAndSpeed, &Texts::gunGameDescription, Content::GameModeGunGame, Bodycount},
    {Onslaught, Classic, LengthAndSpeed, &Texts::onslaughtDescription, Content::GameModeOnslaught, GunGame},
    {Termination, Classic, Fixed, &Texts::terminationDescription, Content::GameModeTermination, Onslaught},
    {TotallyRandomMess, Classic, LengthAndSpeed, &Texts::TotallyRandomMessDescription, Content::GameModeTotallyRandomMess, Termination},
    {PublicEnemy, Classic, Fixed, &Texts::PublicEnemyDescription, Content::GameModePublicEnemy, TotallyRandomMess},
    {EliteBodycount, Classic, LengthAndSpeed, &Texts::EliteBodycountDescription, Content::GameModeEliteBodycount, PublicEnemy},
    {PublicTermination, Classic, Fixed, &Texts::PublicTerminationDescription, Content::GameModePublicTermination, EliteBodycount},
    {KillingField, Classic, LengthAndSpeed, &Texts::KillingFieldDescription, Content::GameModeKillingField, PublicTermination},
    {TrainAssault, Objective, Fixed, &Texts::trainAssaultDescription, Content::GameModeTrainAssault, ZombieGunGame},
    {WaveDefense, Objective, StandardOrInfinite, &Texts::waveDefenseDescription, Content::GameModeWaveDefense, TrainAssault},
    {PilotRescue, Objective, Fixed, &Texts::pilotRescueDescription, Content::GameModePilotRescue, WaveDefense},
    {Siege, Objective, Fixed, &Texts::SiegeDescription, Content::GameModeSiege, PilotRescue},
    {Pursuit, Objective, Fixed, &Texts::PursuitDescription, Content::GameModePursuit, Siege},
    {VIPEscort, Objective, Fixed, &Texts::VIPEscortDescription, Content::GameModeVIPEscort, Pursuit},
    {BaseInfiltration, Stealth, Fixed, &Texts::BaseInfiltrationDescription},
    {Assassination, Stealth, Fixed, &Texts::AssassinationDescription, Content::GameModeAssassination, BaseInfiltration},
    {Sabotage, Stealth, Fixed, &Texts::SabotageDescription, Content::GameModeSabotage, Assassination},
    {SearchAndDestroy, Stealth, Fixed, &Texts::SearchAndDestroyDescription, Content::GameModeSearchAndDestroy, Sabotage},
    {FrontLine, Tarvex, Fixed, &Texts::frontLineDescription, Content::GameModeFrontLine, TrainAssault},
    {ArmoredStrike, Tarvex, Fixed, &Texts::armoredStrikeDescription, Content::GameModeArmoredStrike, FrontLine},
    {Stronghold, Tarvex, StandardOrInfinite, &Texts::StrongholdDescription, Content::GameModeStronghold, ArmoredStrike},
    {Overlord, Tarvex, Fixed, &Texts::OverlordDescription, Content::GameModeOverlord, Stronghold},
    {Extermination, Tarvex, Fixed, &Texts::ExterminationDescription, Content::GameModeExtermination, Overlord},
    {ZombieInvasion, Zombie, LengthAndSpeed, &Texts::zombieInvasionDescription, Content::GameModeZombieInvasion, Termination},
    {ZombieGunGame, Zombie, LengthAndSpeed, &Texts::zombieGunGameDescription, Content::GameModeZombieGunGame, ZombieInvasion},
    {TrainAssaultZ, Zombie, Fixed, &Texts::trainAssaultZDescription, Content::GameModeTrainAssaultZ, ZombieGunGame},
    {WaveDefenseZ, Zombie, StandardOrInfinite, &Texts::waveDefenseZDescription, Content::GameModeWaveDefenseZ, TrainAssaultZ},
    {FrontLineZ, Zombie, Fixed, &Texts::frontLineZDescription, Content::GameModeFrontLineZ, WaveDefenseZ},
    {PilotRescueZ, Zombie, Fixed, &Texts::pilotRescueZDescription, Content::GameModePilotRescueZ, FrontLineZ},
    {SiegeZ, Zombie, Fixed, &Texts::SiegeZDescription, Content::GameModeSiegeZ, PilotRescueZ},
    {ZombieStreet, Zombie, Fixed, &Texts::ZombieStreetDescription, Content::GameModeZombieStreet, SiegeZ},
    {UrbanDefenseZ, Zombie, Fixed, &Texts::UrbanDefenseZDescription, Content::GameModeUrbanDefenseZ, ZombieStreet},
    {Tutorial, Others, Fixed, &Texts::tutorialDescription},
    {StealthTutorial, Others, Fixed, &Texts::StealthTutorialDescription},
    {ShootingRange, Others, Fixed, &Texts::ShootingRangeDescription},
};
}

std::span<const GameModeOffer> GameModeOffers() { return Offers; }

const GameModeOffer& OfferOf(GameMode mode)
{
    const auto offer = std::ranges::find(Offers, mode, &GameModeOffer::Mode);
    if (offer == std::end(Offers))
        throw Error("Invalid Game Mode: " + EnumName(mode));
    return *offer;
}
}
