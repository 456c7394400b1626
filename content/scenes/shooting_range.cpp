#include "content/screens/shooting_range.h"
#include "content/scenes/battle.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/range/shooting_range.h"

namespace Korvane {
namespace {
constexpr float FirstTargetX = 16;    // units from the left end of the level

const SceneContent ShootingRangeScene("ShootingRange", [](SceneBuilder& scene) {
    Battle battle(scene, "shooting_range");
    const auto range = battle.Managers.Add<ShootingRange>();
    battle.AddMatch(scene, *range);
    auto& spawnPoint = scene.Add("TargetSpawnPoint");
    spawnPoint.SetLocalPosition({FirstTargetX, 0});
    range->m_TargetSpawnPoint = spawnPoint;
    for (const char* target : {"PracticeTarget", "HumanoidTarget", "ObstacleTarget", "VehicleTarget"})
        battle.AddPool(target, ShootingRange::TargetCount);
    battle.Managers.Get<InGameUnitManager>()->m_HasEnemyVehicles = true;    // the targets "VehicleTarget"
    AddShootingRangeDisplay(scene, *range);
});
}
}
