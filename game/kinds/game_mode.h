#pragma once

#include <cstdint>

namespace Korvane {
/// What is played. Profiles and rooms keep the number.
enum class GameMode : int32_t {
    None = 0, Tutorial, Bodycount, GunGame, Onslaught, Termination, ZombieInvasion, ZombieGunGame, TrainAssault,
    FrontLine, WaveDefense, TrainAssaultZ, WaveDefenseZ, FrontLineZ, PilotRescue, PilotRescueZ, ArmoredStrike,
    Siege, SiegeZ, BaseInfiltration, Stronghold, TotallyRandomMess, PublicEnemy, Pursuit, VIPEscort, ZombieStreet,
    Overlord, EliteBodycount, Extermination, UrbanDefenseZ, Assassination, PublicTermination, Sabotage,
    SearchAndDestroy, KillingField,
    StealthTutorial = 254, ShootingRange = 255,
};
}
