// The train mission against zombies: its phases and bosses.

#include "game/kinds/modes.h"
#include "game/kinds/unit_color.h"
#include "game/modes/train/train_mission.h"

namespace Korvane {
namespace {
const GameDifficultyPhase EnemyPhases[] = {
    {.enemyHP = 150, .enemySpeed = 0.2f},   {.enemyHP = 175, .enemySpeed = 0.225f}, {.enemyHP = 200, .enemySpeed = 0.25f},
    {.enemyHP = 225, .enemySpeed = 0.275f}, {.enemyHP = 250, .enemySpeed = 0.3f},   {.enemyHP = 275, .enemySpeed = 0.325f},
};

/// Describes a zombie boss. It has no armor.
TrainBoss CreateBoss(const char* name, float health, float speed, float scale, float damage, Color color)
{
    TrainBoss boss;
    boss.Name = name;
    boss.HP = health;
    boss.MoveSpeed = speed;
    boss.UnitScale = scale;
    boss.Damage = damage;
    boss.UnitColor = color;
    return boss;
}
}

const TrainDesign TrainDesign::Zombies{
    .Mode = GameMode::TrainAssaultZ,
    .Phases = EnemyPhases,
    .MaxGroupAhead = 5,
    .MaxGroupBehind = 8,
    .EscapeToughnessStep = 10,
    .BossBounty = {.Cash = 0.25f, .EXP = 0.5f},
    .CreateMiniBoss = [] { return CreateBoss("Giant Zombie", 1500, 0.35f, 1.25f, 80, UnitColor::EnemyGiantZombieColor); },
    .CreateMicroBoss = [] { return CreateBoss("Enhanced Zombie", 750, 0.325f, 1.15f, 40, UnitColor::EnemyEnhancedZombieColor); },
};
}
