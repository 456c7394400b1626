#include "game/modes/train/train_assault_z.h"

#include "game/kinds/modes.h"
#include "game/kinds/unit_color.h"

namespace Korvane {
namespace {
const GameDifficultyPhase Phases[] = {
    {.phaseName = "Entry Phase 1", .enemyHP = 150, .enemySpeed = 0.2f},
    {.phaseName = "Entry Phase 2", .enemyHP = 175, .enemySpeed = 0.225f},
    {.phaseName = "Chase Phase 1", .enemyHP = 200, .enemySpeed = 0.25f},
    {.phaseName = "Chase Phase 2", .enemyHP = 225, .enemySpeed = 0.275f},
    {.phaseName = "Assault Phase 1", .enemyHP = 250, .enemySpeed = 0.3f},
    {.phaseName = "Assault Phase 2", .enemyHP = 275, .enemySpeed = 0.325f},
};

const TrainDesign Design{.Phases = Phases, .MostAhead = 5, .MostBehind = 8, .EscapeStep = 10, .Boss = {.Cash = 0.25f, .EXP = 0.5f}};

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

TrainAssaultZ::TrainAssaultZ() : TrainMission(Korvane::GameMode::TrainAssaultZ, Design) {}

TrainBoss TrainAssaultZ::CreateMiniBossDesign() const
{
    return CreateBoss("Giant Zombie", 1500, 0.35f, 1.25f, 80, UnitColor::EnemyGiantZombieColor);
}

TrainBoss TrainAssaultZ::CreateMicroBossDesign() const
{
    return CreateBoss("Enhanced Zombie", 750, 0.325f, 1.15f, 40, UnitColor::EnemyEnhancedZombieColor);
}
}
