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

// Who comes for the pilot, on the master.

namespace Korvane {
namespace {
// Units from the players.
constexpr Vec2 Near{30, 0}, Far{60, 0}, SpecialPlace{40, 0};

constexpr float FinalAssaultFactor = 1.3f, ExtremeFactor = 1.15f;
constexpr float EscapeHealthStep = 5;
}

float RescueMission::GetAssaultSpeed(float speed) const
{
    if (!m_FinalAssault)
        return Scaled::Speed(speed);
    return speed * FinalAssaultFactor * (GlobalData::Difficulty == Difficulty::Extreme ? ExtremeFactor : 1);
}

float RescueMission::GetEscapeBonus(float step) { return m_EscapeAvailable ? step * static_cast<float>(++m_EscapeEnhancer) : 0; }

void RescueMission::SpawnEnemy(Vec2 position)
{
    const auto& phase = GetCurrentPhase();
    const bool isZombie = phase.weapons.empty();
    auto unit = isZombie ? Units::Zombie(position) : Units::Usual(UnitTeam::Enemy, position);
    unit.Health = Scaled::Toughness(phase.enemyHP);
    unit.MoveSpeed = GetAssaultSpeed(phase.enemySpeed);
    unit.PredelayTimeToAttack = Scaled::PredelayTime(GameSettings::AIPredelayTimeToAttack);
    unit.Gadgets = GadgetChoice::None;
    unit.Wear(Equipment::None, Equipment::None);
    if (!isZombie)
        unit.Weapon = Random::Pick(phase.weapons);
    Units::MaybePossess(unit);
    unit.Health += GetEscapeBonus(EscapeHealthStep);
    unit.HurriesFromAfar = true;
    auto& enemy = Units::SpawnSoldier(unit);
    if (!isZombie)
        enemy.CurrentWeapon()->m_PenetrationCount = 0;
    CountWhileAlive(m_SpawnedEnemyCount, enemy, *this);
    Reward(enemy, PlainKill);
}

/// From ahead, until the pilot follows.
Routine RescueMission::CoSpawnEnemies()
{
    for (int cycle = 0; !m_FinalAssault; ++cycle) {
        if (m_SpawnedEnemyCount < m_MaxEnemySpawnCount) {
            SpawnEnemy(GetForemostPlayerPosition() + Near);
            if (m_Design.Cycles > 0 && cycle >= m_Design.Cycles) {
                SpawnSpecialEnemy(GetForemostPlayerPosition() + SpecialPlace);
                cycle = 0;
            }
        }
        co_await Seconds(GetCurrentPhase().respawnTime);
    }
}

/// From both sides, and only from ahead once the aircraft is called.
Routine RescueMission::CoSpawnFinalAssaultEnemies()
{
    const int cyclesPerSpecialEnemy = ByDifficulty(m_Design.FinalAssaultCycles);
    for (int cycle = 1; !m_Escaped; ++cycle) {
        const auto spawnPlace = [this](Vec2 ahead, Vec2 behind) {
            return m_EscapeHeloComing ? GetForemostPlayerPosition() + ahead : GetRearmostPlayerPosition() - behind;
        };
        if (m_SpawnedEnemyCount < m_MaxEnemySpawnCount) {
            SpawnEnemy(GetForemostPlayerPosition() + Near);
            SpawnEnemy(spawnPlace(Far, Near));
        }
        if (cycle % cyclesPerSpecialEnemy == 0)
            SpawnSpecialEnemy(spawnPlace(SpecialPlace, SpecialPlace));
        co_await Seconds(m_Design.FinalAssaultPause);
    }
}
}
