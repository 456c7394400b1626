// Who fights in the tank battle: soldiers all the time, cars first, tanks last, and a wave of both with each flag.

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

constexpr int UnitLimit = 12;    // soldiers alive, of each side
constexpr float InfantrySeconds = 2.5f, EnemyCarSeconds = 5, GunshipSeconds = 5, WaveStepSeconds = 3;

/// Each kind comes for both sides at once; after three turns the next kind begins too.
struct Production {
    FieldUnit Kind;
    float Seconds;    // between two turns
};
constexpr Production Productions[] = {{HMGV, 30}, {IFV, 60}, {MBT, 80}};
constexpr int TurnsForNext = 3;
constexpr float NextKindSeconds = 5;

/// What comes after a flag has fallen.
struct Reinforcement {
    FieldUnit Kind;
    enum { Friend, Front, Rear } From;    // by parachute; just ahead of the players, or from the enemy's end
};
using Wave = std::vector<std::vector<Reinforcement>>;    // its steps
constexpr auto Friend = Reinforcement::Friend, Front = Reinforcement::Front, Rear = Reinforcement::Rear;
/// With up to 2, 4, 6, 8 and more flags in the players' hands.
const Wave Waves[] = {
    {{{HMGV, Friend}, {HMGV, Front}, {HMGV, Rear}}},
    {{{IFV, Friend}, {HMGV, Rear}, {IFV, Front}}, {{IFV, Rear}}},
    {{{IFV, Friend}, {HMGV, Rear}, {IFV, Front}}, {{IFV, Rear}, {HMGV, Front}}},
    {{{HMGV, Friend}, {HMGV, Rear}, {MBT, Front}}, {{IFV, Friend}, {IFV, Front}, {MBT, Rear}}, {{IFV, Front}, {MBT, Rear}}},
    {{{MBT, Friend}, {IFV, Rear}, {MBT, Front}}, {{IFV, Front}, {MBT, Rear}}, {{IFV, Rear}, {MBT, Front}}, {{MBT, Rear}}},
};

const std::vector<Equipment>& GetUnitWeapons()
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
    return GlobalData::Difficulty <= Difficulty::Normal ? easy : GlobalData::Difficulty == Difficulty::Hard ? hard : extreme;
}
}

void ArmoredStrike::StartArmies()
{
    SpawnStartingUnits();
    SpawnVehicle(UnitTeam::Ally, HMGV, PlayerController::Instance()->Object().Position());
    DropVehicle(IFV);
    Start(CoSpawnStartingEnemyVehicles());
    Start(CoSpawnInfantryUnits());
    Start(CoSpawnVehicles(0));
    Start(CoSpawnAllyLightGunship());
}

// Soldiers.

void ArmoredStrike::Equip(UnitSpawnData& unit, FieldUnit gunner) const
{
    const auto hat = gunner == FlameThrowerGunner ? Hat_GasMask : gunner == Grenadier ? Hat_Cap : Hat_MilitaryHelmet;
    FieldUnits::EquipGunner(unit, gunner, Weapon_M249, hat);
}

BaseCharacterController& ArmoredStrike::SpawnUnit(UnitTeam team, Vec2 place)
{
    auto& soldier = FieldUnits::SpawnRegular(team, place, Random::Pick(GetUnitWeapons()), Hat_MilitaryHelmet);
    WhenDead(soldier, *this, [this, team] { HandleUnitDead(team); });
    return soldier;
}

Routine ArmoredStrike::CoSpawnInfantryUnits()
{
    while (!Clear()) {
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            if (int& alive = m_AliveUnits[team == UnitTeam::Enemy]; alive < UnitLimit)
                CountWhileAlive(alive, SpawnUnit(team, team == UnitTeam::Enemy ? GetEnemySpawnPosition() : m_AllySpawnPoint->Position()),
                                *this);
        }
        co_await Seconds(InfantrySeconds);
    }
}

// Vehicles.

Routine ArmoredStrike::CoSpawnStartingEnemyVehicles()
{
    SpawnVehicle(UnitTeam::Enemy, IFV, GetEnemySpawnPosition());
    co_await Seconds(EnemyCarSeconds);
    SpawnVehicle(UnitTeam::Enemy, HMGV, GetEnemySpawnPosition());
}

Routine ArmoredStrike::CoSpawnVehicles(size_t kind)
{
    const auto& production = Productions[kind];
    if (kind > 0)
        co_await Seconds(NextKindSeconds);
    for (int turn = 1; !Clear(); ++turn) {
        SpawnVehicle(UnitTeam::Ally, production.Kind, m_AllySpawnPoint->Position());
        SpawnVehicle(UnitTeam::Enemy, production.Kind, GetEnemySpawnPosition());
        co_await Seconds(production.Seconds);
        if (turn == TurnsForNext && kind + 1 < std::size(Productions))
            Start(CoSpawnVehicles(kind + 1));
    }
}

Routine ArmoredStrike::CoSpawnAllyLightGunship()
{
    while (!Clear()) {
        if (!std::exchange(m_LightGunshipDeployed, true))
            SpawnAllyLightGunship();
        co_await Seconds(GunshipSeconds);
    }
}

/// Once on its way, a wave comes to its end.
Routine ArmoredStrike::CoSpawnAllyAndEnemyVehiclesAfterCaptured()
{
    const int held = std::max(CountCapturePoints(CaptureState::Ally), 1);
    const auto& wave = Waves[std::min(static_cast<size_t>(held - 1) / 2, std::size(Waves) - 1)];
    for (const auto& step : wave) {
        for (const auto& [kind, from] : step) {
            if (from == Friend)
                DropVehicle(kind);
            else
                SpawnVehicle(UnitTeam::Enemy, kind, from == Front ? GetEnemySpawnPosition() : m_EnemySpawnPoint->Position());
        }
        co_await Seconds(WaveStepSeconds);
    }
}
}
