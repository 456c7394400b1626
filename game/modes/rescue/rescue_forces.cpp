#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/game_settings.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/modes/framework/difficulty_factors.h"
#include "game/modes/framework/foremost_player.h"
#include "game/modes/framework/unit_spawning.h"
#include "game/modes/rescue/rescue_mission.h"
#include "game/weapons/weapon_base.h"

// The enemies. The master spawns them.

namespace Korvane {
namespace {
// Where enemies are spawned: to the right of the foremost player, or just as far to the left of the rearmost player.
constexpr Vec2 NearOffset{30, 0}, FarOffset{60, 0}, SpecialEnemyOffset{40, 0};

constexpr float FinalAssaultSpeedFactor = 1.3f;
// Also multiplies the speed in the final assault, but only on `Difficulty::Extreme`: above it, the enemies are tougher instead.
constexpr float ExtremeSpeedFactor = 1.15f;
constexpr float HealthBonusStep = 5;    // once the aircraft has landed, each new enemy has this much more health than the one before
}

float RescueMission::GetEnemySpeed(float basicSpeed) const
{
    if (!m_FinalAssault)
        return Scaled::Speed(basicSpeed);
    const float difficultyFactor = GlobalData::Difficulty == Difficulty::Extreme ? ExtremeSpeedFactor : 1;
    return basicSpeed * FinalAssaultSpeedFactor * difficultyFactor;
}

float RescueMission::NextHealthBonus(float step)
{
    if (!m_EscapeAvailable)
        return 0;
    ++m_EscapeEnhancer;
    return step * static_cast<float>(m_EscapeEnhancer);
}

/// Spawns an ordinary enemy of the current phase: a zombie if the phase has no weapons, otherwise a soldier.
void RescueMission::SpawnEnemy(Vec2 position)
{
    const auto& phase = GetCurrentPhase();
    const bool isZombie = phase.weapons.empty();
    auto unit = isZombie ? Units::Zombie(position) : Units::Soldier(UnitTeam::Enemy, position);
    unit.Health = Scaled::TeamToughness(phase.enemyHP);
    unit.MoveSpeed = GetEnemySpeed(phase.enemySpeed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.RandomAttachments = AttachmentChoice::None;
    unit.SetGear(Equipment::None, Equipment::None);
    if (!isZombie)
        unit.Weapon = Random::Pick(phase.weapons);
    Units::MaybePossessAtHalloween(unit);
    unit.Health += NextHealthBonus(HealthBonusStep);    // 0 until the extraction aircraft has landed, then larger for each enemy
    unit.RunsToFarTargets = true;
    auto& enemy = Units::SpawnHumanoid(unit);
    if (!isZombie)
        enemy.CurrentWeapon()->m_PenetrationCount = 0;    // its bullets stop at the first target
    CountWhileAlive(m_SpawnedEnemyCount, enemy, *this);
    RewardWhenDead(enemy, PlainKill);
}

/// Spawns enemies ahead of the players until the final assault.
Routine RescueMission::CoSpawnEnemies()
{
    const bool hasSpecialEnemies = m_Design.CyclesPerSpecialEnemy > 0;
    int cyclesSinceSpecialEnemy = 0;
    while (!m_FinalAssault) {
        const bool canSpawnMore = m_SpawnedEnemyCount < m_MaxEnemySpawnCount;    // dead enemies don't count
        const bool isSpecialEnemyDue = hasSpecialEnemies && cyclesSinceSpecialEnemy >= m_Design.CyclesPerSpecialEnemy;
        if (canSpawnMore)
            SpawnEnemy(GetForemostPlayerPosition() + NearOffset);
        if (canSpawnMore && isSpecialEnemyDue) {
            SpawnSpecialEnemy(GetForemostPlayerPosition() + SpecialEnemyOffset);
            cyclesSinceSpecialEnemy = 0;
        }
        co_await Seconds(GetCurrentPhase().respawnTime);
        ++cyclesSinceSpecialEnemy;
    }
}

/// Begins the next phase, with a special enemy, when the players have reached the next zone.
void RescueMission::HandleIncreasePhaseTrigger()
{
    m_CurrentPhase = std::min(m_CurrentPhase + 1, m_Design.Phases.size() - 1);
    SpawnSpecialEnemy(GetForemostPlayerPosition() + SpecialEnemyOffset);
}

/// Spawns enemies until the players escape. They come from both sides, but only from ahead once the extraction aircraft has been called.
Routine RescueMission::CoSpawnFinalAssaultEnemies()
{
    const int cyclesPerSpecialEnemy = ByDifficulty(m_Design.FinalAssaultCyclesPerSpecialEnemy);
    for (int cycle = 1; !m_Escaped; ++cycle) {
        const bool alsoFromBehind = !m_EscapeHeloComing;
        const Vec2 foremostPlayer = GetForemostPlayerPosition();
        const Vec2 rearmostPlayer = GetRearmostPlayerPosition();
        const bool canSpawnMore = m_SpawnedEnemyCount < m_MaxEnemySpawnCount;    // dead enemies don't count
        if (canSpawnMore) {
            SpawnEnemy(foremostPlayer + NearOffset);
            SpawnEnemy(alsoFromBehind ? rearmostPlayer - NearOffset : foremostPlayer + FarOffset);
        }
        const bool isSpecialEnemyDue = cycle % cyclesPerSpecialEnemy == 0;
        if (isSpecialEnemyDue)    // even if there are too many ordinary enemies
            SpawnSpecialEnemy(alsoFromBehind ? rearmostPlayer - SpecialEnemyOffset : foremostPlayer + SpecialEnemyOffset);
        co_await Seconds(m_Design.FinalAssaultCycleSeconds);
    }
}
}
