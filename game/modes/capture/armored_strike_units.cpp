// The units of `ArmoredStrike`. Soldiers and vehicles come at regular intervals, tanks only late in the match. After each captured flag
// both sides get further vehicles.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/modes/capture/armored_strike.h"
#include "game/player/player_controller.h"

namespace Korvane {
namespace {
using enum Equipment;
using enum FieldUnit;

constexpr int MaxSoldiers = 12;    // alive at once, on each side
constexpr float SoldierInterval = 2.5f, GunshipCheckInterval = 5;
constexpr float SecondStartingVehicleDelay = 5;

/// The regular production of one kind of vehicle: both sides get one at the same time.
struct Production {
    FieldUnit Vehicle;
    float Interval;    // seconds
};
constexpr Production Productions[] = {{HMGV, 30}, {IFV, 60}, {MBT, 80}};
constexpr int VehiclesUntilNextProduction = 3;    // after this many vehicles of one kind for each side, the next kind follows
constexpr float NextProductionDelay = 5;          // seconds from the start of a further production to its first vehicles

enum class Arrival {
    AllyAirDrop,    // for the players, by parachute
    EnemyFront,     // for the enemy, just ahead of the players
    EnemyRear       // for the enemy, at the end of the level
};
using enum Arrival;
struct Reinforcement {
    FieldUnit Vehicle;
    Arrival From;
};
using Wave = std::vector<std::vector<Reinforcement>>;    // the groups of a wave, which come one after the other
constexpr float WaveGroupInterval = 3;

/// The vehicles that come after the players have captured a flag. The row depends on the flags that they hold now: 1 or 2, 3 or 4, 5 or
/// 6, 7 or 8, more.
const Wave Waves[] = {
    {{{HMGV, AllyAirDrop}, {HMGV, EnemyFront}, {HMGV, EnemyRear}}},
    {{{IFV, AllyAirDrop}, {HMGV, EnemyRear}, {IFV, EnemyFront}}, {{IFV, EnemyRear}}},
    {{{IFV, AllyAirDrop}, {HMGV, EnemyRear}, {IFV, EnemyFront}}, {{IFV, EnemyRear}, {HMGV, EnemyFront}}},
    {{{HMGV, AllyAirDrop}, {HMGV, EnemyRear}, {MBT, EnemyFront}},
     {{IFV, AllyAirDrop}, {IFV, EnemyFront}, {MBT, EnemyRear}},
     {{IFV, EnemyFront}, {MBT, EnemyRear}}},
    {{{MBT, AllyAirDrop}, {IFV, EnemyRear}, {MBT, EnemyFront}},
     {{IFV, EnemyFront}, {MBT, EnemyRear}},
     {{IFV, EnemyRear}, {MBT, EnemyFront}},
     {{MBT, EnemyRear}}},
};

/// Returns the weapons from which each soldier of both sides gets a random one. They depend on the difficulty.
const std::vector<Equipment>& GetSoldierWeapons()
{
    static const std::vector<Equipment> easy = {Weapon_Glock17,     Weapon_Beretta92, Weapon_MP412,  Weapon_VZ61, Weapon_MP5,
                                                Weapon_SuperShorty, Weapon_Spas12,    Weapon_RPK,    Weapon_HK21, Weapon_K1,
                                                Weapon_AKS74U,      Weapon_AUG,       Weapon_Mini14, Weapon_RFB,  Weapon_M79,
                                                Weapon_3GL,         Weapon_M72,       Weapon_RPG7};
    static const std::vector<Equipment> hard = {Weapon_M45A1, Weapon_Jericho941, Weapon_ColtPython, Weapon_DesertEagle, Weapon_MP7,
                                                Weapon_P90,   Weapon_Spas15,     Weapon_USAS12,     Weapon_M249,        Weapon_MG4,
                                                Weapon_MK18,  Weapon_SA80,       Weapon_AK47,       Weapon_G2SASS,      Weapon_HK69,
                                                Weapon_GM94,  Weapon_AT4,        Weapon_RPG16};
    static const std::vector<Equipment> extreme = {Weapon_Beretta93R, Weapon_USP,   Weapon_Glock18C, Weapon_RagingBull, Weapon_M500,
                                                   Weapon_Vityaz,     Weapon_UMP45, Weapon_M870,     Weapon_AA12,       Weapon_Negev,
                                                   Weapon_MG3,        Weapon_Famas, Weapon_HK416,    Weapon_AN94,       Weapon_MK14,
                                                   Weapon_SPX,        Weapon_MK13,  Weapon_M32,      Weapon_PZF3,       Weapon_MK153};
    if (GlobalData::Difficulty <= Difficulty::Normal)
        return easy;
    return GlobalData::Difficulty == Difficulty::Hard ? hard : extreme;
}
}

/// Spawns the first units of both sides, and starts the routines that send further ones.
void ArmoredStrike::StartArmies()
{
    SpawnStartingUnits();
    SpawnVehicle(UnitTeam::Ally, HMGV, PlayerController::Instance()->Object().Position());    // where the master's player stands
    DropAllyVehicle(IFV);
    Start(CoSpawnStartingEnemyVehicles());
    Start(CoSpawnInfantryUnits());
    constexpr size_t FirstProduction = 0;    // index in `Productions`; each production starts the next one later
    Start(CoProduceVehicles(FirstProduction));
    Start(CoSpawnAllyLightGunship());
}

void ArmoredStrike::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    Equipment hat = Hat_MilitaryHelmet;
    if (gunner == FlameThrowerGunner)
        hat = Hat_GasMask;
    else if (gunner == Grenadier)
        hat = Hat_Cap;
    FieldUnits::EquipGunner(unit, gunner, {.MGGunnerWeapon = Weapon_M249, .Hat = hat});
}

BaseCharacterController& ArmoredStrike::SpawnUnit(UnitTeam team, Vec2 position)
{
    auto& soldier = FieldUnits::SpawnSoldier(team, position, Random::Pick(GetSoldierWeapons()), Hat_MilitaryHelmet);
    WhenDead(soldier, *this, [this, team] { HandleUnitDead(team); });
    return soldier;
}

/// Spawns one soldier for each side at regular intervals, unless `MaxSoldiers` of that side are alive.
Routine ArmoredStrike::CoSpawnInfantryUnits()
{
    while (!IsCleared()) {
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            int& aliveSoldiers = m_AliveSoldiers[IndexOf(team)];
            if (aliveSoldiers < MaxSoldiers)
                CountWhileAlive(aliveSoldiers, SpawnUnit(team, GetSpawnPosition(team)), *this);
        }
        co_await Seconds(SoldierInterval);
    }
}

Routine ArmoredStrike::CoSpawnStartingEnemyVehicles()
{
    SpawnVehicle(UnitTeam::Enemy, IFV, GetEnemySpawnPosition());
    co_await Seconds(SecondStartingVehicleDelay);
    SpawnVehicle(UnitTeam::Enemy, HMGV, GetEnemySpawnPosition());
}

/// Gives both sides a vehicle of one kind at regular intervals until the match is won. `production` is the index in `Productions`. After
/// some vehicles, also starts the production of the next, heavier kind, which then runs at the same time.
Routine ArmoredStrike::CoProduceVehicles(size_t production)
{
    const auto& [vehicle, interval] = Productions[production];
    const bool hasNext = production + 1 < std::size(Productions);
    if (production > 0)
        co_await Seconds(NextProductionDelay);
    for (int produced = 1; !IsCleared(); ++produced) {
        SpawnVehicle(UnitTeam::Ally, vehicle, m_AllySpawnPoint->Position());
        SpawnVehicle(UnitTeam::Enemy, vehicle, GetEnemySpawnPosition());
        co_await Seconds(interval);
        if (produced == VehiclesUntilNextProduction && hasNext)
            Start(CoProduceVehicles(production + 1));
    }
}

/// Sends a light gunship to help the players. When it is gone, sends the next one.
Routine ArmoredStrike::CoSpawnAllyLightGunship()
{
    while (!IsCleared()) {
        if (!m_LightGunshipDeployed) {    // reset when the gunship has left or was destroyed
            m_LightGunshipDeployed = true;
            SpawnAllyLightGunship();
        }
        co_await Seconds(GunshipCheckInterval);
    }
}

/// Runs when the players have captured a flag, and sends vehicles for both sides. The more flags the players hold, the stronger the
/// vehicles.
Routine ArmoredStrike::CoSpawnAllyAndEnemyVehiclesAfterCaptured()
{
    const int heldFlags = std::max(CountCapturePoints(CaptureState::Ally), 1);
    const size_t waveIndex = static_cast<size_t>(heldFlags - 1) / 2;    // 0 for one or two flags, 1 for three or four, and so on
    const auto& wave = Waves[std::min(waveIndex, std::size(Waves) - 1)];
    for (const auto& group : wave) {
        for (const auto& [vehicle, from] : group) {
            switch (from) {
            case AllyAirDrop: DropAllyVehicle(vehicle); break;
            case EnemyFront: SpawnVehicle(UnitTeam::Enemy, vehicle, GetEnemySpawnPosition()); break;
            case EnemyRear: SpawnVehicle(UnitTeam::Enemy, vehicle, m_EnemySpawnPoint->Position()); break;
            }
        }
        co_await Seconds(WaveGroupInterval);
    }
}
}
