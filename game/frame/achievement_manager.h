#pragma once

#include <cstdint>
#include <string>

namespace Korvane {
// clang-format off
/// The achievements of the game. The games service knows them by these names (see `ServiceSettings::IdOf`), so `PineAppleSuprise` has
/// to stay misspelled.
enum class Achievement : int32_t {
    LevelUp, PerkMasterGunslinger, PerkMasterJuggernaut, PerkMasterRifleman, PerkMasterShotgunner, PerkMasterAssaultRecon,
    PerkMasterMachineGunner, TheMountainOfCorpses, LetsRock, TheSlaughterhouse, YouAreTerminated, Extinction, GunGameZ,
    ChooChoo, Hardcore, Extreme, ZombieSlayer1, ZombieSlayer2, ZombieSlayer3, ZombieSlayer4, ZombieSlayer5, Massacre1,
    Massacre2, Massacre3, Massacre4, Massacre5, NewWeapon, FullyPrepared, DoubleKill, TripleKill, WaitASec, NoTodayDude,
    HandgunExpert, HandgunMaster, SMGExpert, SMGMaster, ShotgunExpert, ShotgunMaster, AssaultRifleExpert, AssaultRifleMaster,
    LMGExpert, LMGMaster, DMRExpert, DMRMaster, PineAppleSuprise, PerkMasterSpecialist, PerkMasterDemolition, FirstUpgrade,
    FullyUpgraded, GrenadeLauncherExpert, GrenadeLauncherMaster, RocketLauncherExpert, RocketLauncherMaster,
    AllYourBaseAreBelongToUs, BigBadaBoom, PerkMasterMarksman, PerkMasterCombatSniper, SniperRifleExpert, SniperRifleMaster,
    ThirteenHours, AintThatACuteLittle, ZombieTrain, NachtDerUntoten, WorldWarZ, HeavyWeaponExpert, HeavyWeaponMaster,
    FlameWeaponExpert, FlameWeaponMaster, PerkMasterPyromaniac, BlackHawkDown, GetToDaChoppa, Nightmare, Conquest,
    PerkMasterTechnician, SWAT, Tier1, Tier2, Tier3, Tier4, Tier5, Privilege, REC, TopSecret, StealthIsAnOption,
    PerkMasterInfiltrator, Stronghold, RandomizedFun, PerkMasterFieldMedic, PerkMasterSupport, UltraNightmare,
    PerkMasterCQCSpecialist, PublicEnemy, TheChaser, PerkMasterShield, Bodyguard, ZombieHorde, PerkMasterCorpsman, DDay,
    PerkMasterFieldOfficer, TheMountainOfEliteCorpses, Extermination, PerkMasterGrenadier, TwentyEightDaysLater, Hitman,
    IAmBack, HellsHighway, Sabotage, PerkMasterTactician, SearchAndDestroy, PerkMasterHeavyWeapon, Genocide,
};
// clang-format on

/// Reports achievements to the games service.
namespace AchievementManager {
/// Does nothing if nobody is signed in. May be called again for an achievement that the player already has.
void Unlock(Achievement achievement);
/// Returns the id of the achievement in the games service. If it has none, logs an error and returns an empty string.
std::string GetAchievementId(Achievement achievement);
}
}
