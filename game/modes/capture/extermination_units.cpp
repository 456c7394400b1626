// Who comes for the headquarters, and who comes out of its door.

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

constexpr float HealthPerWave = 7.5f;    // and armour, of basic soldiers
constexpr struct {
    float Toughness, Speed;
} BasicByPhase[] = {{100, 0.3f}, {125, 0.3f}, {150, 0.315f}, {175, 0.325f}};
constexpr Equipment BasicWeapons[] = {Weapon_DesertEagle, Weapon_UMP45, Weapon_MP9,    Weapon_AN94, Weapon_F2000,
                                      Weapon_G36,         Weapon_ASVAL, Weapon_Spas15, Weapon_AA12, Weapon_MG36};

constexpr float EliteToughness = 200, EliteSpeed = 0.3f;
constexpr Equipment EliteWeapons[] = {Weapon_MK18, Weapon_MP7, Weapon_MK14, Weapon_M249, Weapon_BenelliM4};

// From `Easy` to `HellsHighway`.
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
constexpr Equipment AllyWeapons[] = {Weapon_HK416,           Weapon_UMP45,   Weapon_AA12,   Weapon_M32,  Weapon_M202, Weapon_Minigun,
                                     Weapon_XM3Flamethrower, Weapon_Minigun, Weapon_Vulcan, Weapon_M202, Weapon_AK12, Weapon_MK14};

/// One a second, until so many live.
constexpr struct {
    std::optional<FieldUnit> Vehicle;    // none: soldiers
    int FirstPhase, Limit;
} Friends[] = {{std::nullopt, 0, 8}, {FieldUnit::HMGV, 1, 1}, {FieldUnit::IFV, 2, 1}};
constexpr float ProductionSeconds = 1;

/// What the table of special units calls a boss.
constexpr std::pair<BossRank, Extermination::Enemy> Ranks[] = {{BossRank::None, Extermination::Enemy::SpecialUnit},
                                                               {BossRank::Micro, Extermination::Enemy::MicroBoss},
                                                               {BossRank::Mini, Extermination::Enemy::MiniBoss}};
}

// The enemies.

void Extermination::CreateDesigns()
{
    const auto units = GetSpecialUnits(GameMode());
    for (const auto& [rank, kind] : Ranks) {
        auto& designs = m_Designs[static_cast<size_t>(kind)];
        std::ranges::copy_if(units, std::back_inserter(designs), [rank](const auto& unit) { return unit.Boss == rank; });
        if (designs.empty())
            Log::Error("special_units.csv has nobody for Extermination whose Boss is " + EnumName(rank));
    }
}

UnitSpawnData Extermination::DescribeEnemy(Enemy kind) const
{
    auto unit = Units::Usual(UnitTeam::Enemy, m_EnemySpawnPoint->Position());
    unit.WearsSantaHat = unit.BringsGifts = kind == Enemy::Basic;    // the others know no feasts
    unit.HurriesFromAfar = kind == Enemy::SpecialUnit || kind == Enemy::EliteSoldier;
    if (kind == Enemy::Basic) {
        const auto& design = BasicByPhase[Phase()];
        const float toughness = design.Toughness + HealthPerWave * static_cast<float>(Wave() - 1);
        unit.Health = unit.Armor = Scaled::Toughness(toughness);
        unit.MoveSpeed = Scaled::Speed(design.Speed);
        unit.Weapon = Random::Pick(BasicWeapons);
        unit.Wear(Hat_Cap, Back_MilitaryBackpack);
        Units::MaybePossess(unit);
    } else if (kind == Enemy::EliteSoldier) {
        unit.Health = unit.Armor = Scaled::Toughness(EliteToughness);
        unit.MoveSpeed = Scaled::Speed(EliteSpeed);
        unit.Weapon = Random::Pick(EliteWeapons);
        unit.Wear(Hat_TacticalHelmet, Back_TacticalBackpack);
    } else if (kind == Enemy::CyborgSoldier) {
        const auto& design = ByDifficulty(Cyborgs);
        unit.UnitName = "EnemyTerminator";
        unit.Health = design.Health;    // however many players there are
        unit.Armor = CyborgArmor;
        unit.MoveSpeed = Scaled::Speed(CyborgSpeed);
        unit.StumbleResistance = design.StumbleResistance;
        unit.UnitColor = CyborgColor;
        unit.Weapon = design.Weapon;
        unit.Wear(None, None);
    } else {
        const auto& design = Random::Pick(m_Designs[static_cast<size_t>(kind)]);
        unit.Health = Scaled::BossToughness(design.HP);
        unit.Armor = Scaled::BossToughness(design.AP);
        unit.MoveSpeed = Scaled::Speed(design.MoveSpeed);
        unit.StumbleResistance = kind == Enemy::SpecialUnit ? 0 : ByDifficulty(BossStumbleResistance);
        unit.UnitColor = design.UnitColor;
        unit.Weapon = Random::Pick(design.Weapons);
        unit.Wear(design.HeadGear, design.BackGear);
    }
    return unit;
}

// Friends, as long as a wave lasts.

BaseCharacterController& Extermination::SpawnAllyUnit() const
{
    auto unit = Units::Usual(UnitTeam::Ally, m_AllySpawnPoint->Position());
    unit.Health = unit.Armor = Scaled::Toughness(AllyToughness);
    unit.MoveSpeed = Scaled::Speed(AllySpeed);
    unit.Weapon = Random::Pick(AllyWeapons);
    unit.Wear(Units::PickGear(ItemKind::Hat), Units::PickGear(ItemKind::Back));
    return Units::SpawnSoldier(unit);
}

void Extermination::ProduceAllyUnits()
{
    for (size_t kind = 0; kind < std::size(Friends); ++kind)
        Start(CoProduceAllyUnits(kind));
}

Routine Extermination::CoProduceAllyUnits(size_t kind)
{
    const auto& friends = Friends[kind];
    int& alive = m_ProducedAllies[kind];
    while (true) {
        if (IsFighting() && Phase() >= friends.FirstPhase && alive < friends.Limit) {
            if (friends.Vehicle)
                CountWhileAlive(alive, FieldUnits::SpawnVehicle(UnitTeam::Ally, *friends.Vehicle, m_AllySpawnPoint->Position()), *this);
            else
                CountWhileAlive(alive, SpawnAllyUnit(), *this);
        }
        co_await Seconds(ProductionSeconds);
    }
}
}
