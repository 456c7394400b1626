// The units of `Extermination`: the enemies in the waves, and the allies from the headquarters.

#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/ai/vehicle_base.h"
#include "game/frame/by_difficulty.h"
#include "game/kinds/items.h"
#include "game/modes/arena/arena_tables.h"
#include "game/modes/capture/extermination.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/field_units.h"

namespace Korvane {
namespace {
using enum Equipment;

constexpr float ToughnessPerWave = 7.5f;    // added to the health and the armor of basic soldiers for each earlier wave
constexpr struct {
    float Toughness, Speed;
} BasicSoldiersByPhase[] = {{100, 0.3f}, {125, 0.3f}, {150, 0.315f}, {175, 0.325f}};
constexpr Equipment BasicSoldierWeapons[] = {Weapon_DesertEagle, Weapon_UMP45, Weapon_MP9,    Weapon_AN94, Weapon_F2000,
                                             Weapon_G36,         Weapon_ASVAL, Weapon_Spas15, Weapon_AA12, Weapon_MG36};

constexpr float EliteToughness = 200, EliteSpeed = 0.3f;
constexpr Equipment EliteWeapons[] = {Weapon_MK18, Weapon_MP7, Weapon_MK14, Weapon_M249, Weapon_BenelliM4};

// One value for each difficulty, from `Easy` to `HellsHighway`.
constexpr int BossStumbleResistance[] = {0, 20, 40, 60, 80, 100, 100};
constexpr struct {
    float Health;
    int StumbleResistance;
    Equipment Weapon;
} Cyborgs[] = {{500, 0, Weapon_MG3},       {1000, 30, Weapon_MG3},     {2000, 60, Weapon_MG3},      {4000, 80, Weapon_MG3},
               {8000, 90, Weapon_Minigun}, {16000, 95, Weapon_Vulcan}, {20000, 99, Weapon_Aden30mm}};
constexpr float CyborgArmor = 100, CyborgSpeed = 0.3f;
constexpr Color CyborgColor = Color::Hex(0x959595);

constexpr float AllyToughness = 150, AllySpeed = 0.3f;
// Each ally gets one of these at random. Those that are listed twice are twice as likely.
constexpr Equipment AllyWeapons[] = {Weapon_HK416,           Weapon_UMP45,   Weapon_AA12,   Weapon_M32,  Weapon_M202, Weapon_Minigun,
                                     Weapon_XM3Flamethrower, Weapon_Minigun, Weapon_Vulcan, Weapon_M202, Weapon_AK12, Weapon_MK14};

/// The allies that the headquarters produces during a wave, up to `MaxAlive` of each kind.
constexpr struct {
    std::optional<FieldUnit> Vehicle;    // null: soldiers
    int FirstPhase, MaxAlive;
} AllyProductions[] = {{std::nullopt, 0, 8}, {FieldUnit::HMGV, 1, 1}, {FieldUnit::IFV, 2, 1}};
constexpr float ProductionInterval = 1;

/// The column `Boss` in the table of special units says to which kind of enemy a unit belongs.
constexpr std::pair<BossRank, Extermination::Enemy> KindsByRank[] = {{BossRank::None, Extermination::Enemy::SpecialUnit},
                                                                     {BossRank::Micro, Extermination::Enemy::MicroBoss},
                                                                     {BossRank::Mini, Extermination::Enemy::MiniBoss}};

// These functions set the values in which the kinds of enemies differ.

void MakeBasicSoldier(UnitSpawnData& unit, int phase, int wave)
{
    const auto& design = BasicSoldiersByPhase[phase];
    const auto earlierWaves = static_cast<float>(wave - 1);
    unit.Health = unit.Armor = Scaled::TeamToughness(design.Toughness + ToughnessPerWave * earlierWaves);
    unit.MoveSpeed = Scaled::Speed(design.Speed);
    unit.Weapon = Random::Pick(BasicSoldierWeapons);
    unit.SetGear(Hat_Cap, Back_MilitaryBackpack);
    Units::MaybePossessAtHalloween(unit);
}

void MakeEliteSoldier(UnitSpawnData& unit)
{
    unit.Health = unit.Armor = Scaled::TeamToughness(EliteToughness);
    unit.MoveSpeed = Scaled::Speed(EliteSpeed);
    unit.Weapon = Random::Pick(EliteWeapons);
    unit.SetGear(Hat_TacticalHelmet, Back_TacticalBackpack);
}

void MakeCyborgSoldier(UnitSpawnData& unit)
{
    const auto& design = ByDifficulty(Cyborgs);
    unit.UnitName = "EnemyTerminator";    // cyborgs have the same figure
    // Health and armor are the same for any number of players.
    unit.Health = design.Health;
    unit.Armor = CyborgArmor;
    unit.MoveSpeed = Scaled::Speed(CyborgSpeed);
    unit.StumbleResistance = design.StumbleResistance;
    unit.UnitColor = CyborgColor;
    unit.Weapon = design.Weapon;
    unit.SetGear(None, None);
}

void MakeSpecialUnit(UnitSpawnData& unit, const UnitDesign& design)
{
    unit.Health = Scaled::ToughnessTimesPlayers(design.HP);
    unit.Armor = Scaled::ToughnessTimesPlayers(design.AP);
    unit.MoveSpeed = Scaled::Speed(design.MoveSpeed);
    unit.UnitColor = design.UnitColor;
    unit.Weapon = Random::Pick(design.Weapons);
    unit.SetGear(design.HeadGear, design.BackGear);
}
}

/// Fills `m_Designs`: for each kind of enemy, the special units of this mode that belong to it.
void Extermination::CreateDesigns()
{
    const auto units = GetSpecialUnits(GameMode());
    for (const auto& [rank, kind] : KindsByRank) {
        auto& designs = m_Designs[static_cast<size_t>(kind)];
        std::ranges::copy_if(units, std::back_inserter(designs), [rank](const auto& unit) { return unit.Rank == rank; });
        if (designs.empty())
            Log::Error("special_units.csv contains no unit for Extermination whose Boss is " + EnumName(rank));
    }
}

/// Returns a random design for a special unit or boss of this kind.
const PhaseSpecialUnitDesign& Extermination::PickDesign(Enemy kind) const { return Random::Pick(m_Designs[static_cast<size_t>(kind)]); }

UnitSpawnData Extermination::DescribeEnemy(Enemy kind) const
{
    auto unit = Units::Soldier(UnitTeam::Enemy, m_EnemySpawnPoint->Position());
    unit.WearsHatAtChristmas = kind == Enemy::Basic;
    unit.DropsPresentsAtChristmas = kind == Enemy::Basic;
    unit.RunsToFarTargets = kind == Enemy::SpecialUnit || kind == Enemy::EliteSoldier;
    switch (kind) {
    case Enemy::Basic: MakeBasicSoldier(unit, PhaseIndex(), Wave()); break;
    case Enemy::EliteSoldier: MakeEliteSoldier(unit); break;
    case Enemy::CyborgSoldier: MakeCyborgSoldier(unit); break;
    case Enemy::SpecialUnit: MakeSpecialUnit(unit, PickDesign(kind)); break;
    case Enemy::MicroBoss:
    case Enemy::MiniBoss:
        MakeSpecialUnit(unit, PickDesign(kind));
        unit.StumbleResistance = ByDifficulty(BossStumbleResistance);
        break;
    }
    return unit;
}

BaseCharacterController& Extermination::SpawnAllyUnit(Vec2 position) const
{
    auto unit = Units::Soldier(UnitTeam::Ally, position);
    unit.Health = unit.Armor = Scaled::TeamToughness(AllyToughness);
    unit.MoveSpeed = Scaled::Speed(AllySpeed);
    unit.Weapon = Random::Pick(AllyWeapons);
    unit.SetGear(Units::PickGear(ItemKind::Hat), Units::PickGear(ItemKind::Back));
    return Units::SpawnHumanoid(unit);
}

void Extermination::ProduceAllyUnits()
{
    for (size_t production = 0; production < std::size(AllyProductions); ++production)
        Start(CoProduceAllyUnits(production));
}

/// Runs one of the `AllyProductions`. During the waves, adds an ally of this kind at each interval until `MaxAlive` of them are alive.
Routine Extermination::CoProduceAllyUnits(size_t production)
{
    const auto& design = AllyProductions[production];
    int& alive = m_LivingAllies[production];
    while (true) {
        const bool isActive = IsFighting() && PhaseIndex() >= design.FirstPhase;
        if (isActive && alive < design.MaxAlive) {
            const Vec2 position = m_AllySpawnPoint->Position();
            if (design.Vehicle)
                CountWhileAlive(alive, FieldUnits::SpawnVehicle(UnitTeam::Ally, *design.Vehicle, position), *this);
            else
                CountWhileAlive(alive, SpawnAllyUnit(position), *this);
        }
        co_await Seconds(ProductionInterval);
    }
}
}
