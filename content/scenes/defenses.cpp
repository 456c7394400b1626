// Small places that are held against waves.

#include "content/scenes/battle.h"
#include "content/screens/defense_display.h"
#include "game/modes/defense/wave_defense.h"

using namespace Korvane;

namespace {
template <class Mode>
void BuildDefense(SceneBuilder& scene, const char* level)
{
    Battle battle(scene, level);
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    for (const char* shop : {"ShopBarricade", "ShopSentry", "ShopExpand", "AllyBarricade"})
        battle.AddUnits(shop, 6);
    battle.AddUnits("ShopConstructionLevel", 1);
    battle.AddVehicles("AllySentryGun", 5);
    AddDefenseDisplay(scene, *mode);
    if constexpr (std::is_same_v<Mode, WaveDefense>)
        battle.AddVehicles("EnemyTechnical", 4);
    else
        battle.AddUnits("EnemyZombie", 24);
}

const SceneContent Defenses[] = {
    {"WaveDefense", [](SceneBuilder& scene) { BuildDefense<WaveDefense>(scene, "wave_defense"); }},
    {"WaveDefenseZ", [](SceneBuilder& scene) { BuildDefense<WaveDefenseZ>(scene, "wave_defense_z"); }},
};
}
