#include "game/modes/siege/siege_z.h"

#include "engine/core/text_format.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/language_manager.h"
#include "game/kinds/modes.h"
#include "game/kinds/unit_color.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/unit_spawning.h"

namespace Korvane {
namespace {
const SiegeDesign Design{
    .Objective = ObjectiveTextType::SiegeZ,
    .RooftopText = &GameTexts::KillRestZombiesAndBoss,
    .CollectedTitle = &GameTexts::Found,
    .PickUpFactors = {1.5f, 1, 1, 0.25f, 0.125f, 0.1f, 0.05f},
    .BossStumbleResistances = {0, 30, 60, 90, 95, 100, 100},
    .Allies = {{300, 300}, {225, 100}, {300, 300}},
    .PolicemanToughness = 75,
    .OutsideBackgroundColor = Color::Hex(0x221b00),
    .InsideBackgroundColor = Color::Hex(0x4d3530),
};

constexpr float MoveSpeed = 0.35f;    // 1 is 10 units a second
constexpr float BaseHealth = 200;
constexpr float HealthPerFloor = 5;    // health that zombies gain with each floor
constexpr float EnhancedHealthFactor = 1.5f;
constexpr float EnhancedScale = 1.15f, BossScale = 2;    // size factors
constexpr float Damage = 50, BossDamage = 200;
constexpr float BossHealthPerPlayer = 20000;

HumanoidCharacterController& SpawnZombie(UnitSpawnData& unit, float damage)
{
    unit.MoveSpeed = Scaled::Speed(MoveSpeed);
    unit.Damage = damage;
    Units::MaybePossessAtHalloween(unit);
    return Units::SpawnHumanoid(unit);
}
}

SiegeZ::SiegeZ() : SiegeMission(GameMode::SiegeZ, Design) {}

/// Spawns a zombie in the building. The higher the floor, the more health it has. Some spawn points stand for stronger zombies.
HumanoidGunnerController& SiegeZ::SpawnFloorEnemy(const SpawnPoint& point)
{
    auto unit = Units::Zombie(point.Object().Position());
    float health = Scaled::TeamToughness(BaseHealth + HealthPerFloor * static_cast<float>(CurrentFloorLevel()));
    const bool isStronger = point.UnitType() != UnitType::DefaultUnit;
    if (isStronger) {
        health *= EnhancedHealthFactor;
        unit.UnitColor = UnitColor::EnemyEnhancedZombieColor;
        unit.UnitScale = EnhancedScale;
    }
    unit.Health = Scaled::TeamToughness(health);    // for the second time, because the difficulty matters more in the building
    return SpawnZombie(unit, Damage);
}

HumanoidCharacterController& SiegeZ::SpawnBoss(Vec2 position, int playerCount)
{
    auto unit = Units::Zombie(position);
    // The number of players counts twice (`TeamToughness` uses it, too), because all of them attack the boss together.
    unit.Health = Scaled::TeamToughness(BossHealthPerPlayer * static_cast<float>(playerCount));
    unit.PredelayTimeToAttack = 0;
    unit.UnitColor = UnitColor::EnemyGiantZombieColor;
    unit.UnitScale = BossScale;
    return SpawnZombie(unit, BossDamage);
}

GotScoreType SiegeZ::AddCollected(LootType type)
{
    if (type != LootType::BloodSample)
        throw Error("Invalid LootType: " + EnumName(type));
    ++m_CollectedSamples;
    return GotScoreType::FoundSample;
}

std::string SiegeZ::CollectedText() const
{
    return FormatText("- {0}", FormatText(LanguageManager::Data().game.SamplesFound, m_CollectedSamples));
}
}
