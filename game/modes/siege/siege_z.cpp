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

constexpr float Speed = 0.35f;
constexpr float BaseHealth = 200, HealthStep = 5;    // more with each floor
constexpr float EnhancedHealth = 1.5f, EnhancedScale = 1.15f;
constexpr float Damage = 50;
constexpr float BossHealth = 20000, BossScale = 2, BossDamage = 200;    // health: a player

HumanoidCharacterController& Spawn(UnitSpawnData& unit, float damage)
{
    unit.MoveSpeed = Scaled::Speed(Speed);
    unit.Damage = damage;
    Units::MaybePossess(unit);
    return Units::SpawnSoldier(unit);
}
}

SiegeZ::SiegeZ() : SiegeMission(GameMode::SiegeZ, Design) {}

/// The difficulty counts twice in here.
HumanoidGunnerController& SiegeZ::SpawnFloorEnemy(const SpawnPoint& point)
{
    auto unit = Units::Zombie(point.Object().Position());
    const bool isEnhanced = point.UnitType() != UnitType::DefaultUnit;
    const float health = Scaled::Toughness(BaseHealth + HealthStep * static_cast<float>(CurrentFloorLevel()));
    unit.Health = Scaled::Toughness(isEnhanced ? health * EnhancedHealth : health);
    if (isEnhanced) {
        unit.UnitColor = UnitColor::EnemyEnhancedZombieColor;
        unit.UnitScale = EnhancedScale;
    }
    return Spawn(unit, Damage);
}

HumanoidCharacterController& SiegeZ::SpawnBoss(Vec2 place, float players)
{
    auto unit = Units::Zombie(place);
    unit.Health = Scaled::Toughness(BossHealth * players);
    unit.PredelayTimeToAttack = 0;
    unit.UnitColor = UnitColor::EnemyGiantZombieColor;
    unit.UnitScale = BossScale;
    return Spawn(unit, BossDamage);
}

GotScoreType SiegeZ::Collect(LootType type)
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
