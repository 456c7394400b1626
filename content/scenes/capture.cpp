// The scenes of the modes in which the players capture flags, and of "Extermination", in which they defend a headquarters.

#include "content/scenes/aircraft.h"
#include "content/scenes/battle.h"
#include "content/screens/defense_display.h"
#include "content/screens/mode_displays.h"
#include "content/screens/war_shop.h"
#include "engine/motion/animator.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/modes/capture/armored_strike.h"
#include "game/modes/capture/extermination.h"
#include "game/modes/capture/front_line.h"
#include "game/modes/capture/howitzer_controller.h"
#include "game/modes/capture/overlord.h"
#include "game/scenery/resupply_cabinet.h"
#include "game/scenery/spawn_point.h"

namespace Korvane {
namespace {
void SetDefaultTargetOfAllies(const SceneBuilder& scene, const Battle& battle)
{
    battle.Managers.Get<InGameUnitManager>()->m_AllyDefaultTargetPoint = scene.GetOnly("AllyDefaultTargetPoint");
}

CapturePointCreator& FindNearestFlag(const SceneObject& object, const std::vector<Ref<CapturePointCreator>>& flags)
{
    const float x = object.LocalPosition().x;
    const auto distance = [x](const auto& flag) { return std::abs(flag->Object().LocalPosition().x - x); };
    const Ref<CapturePointCreator>& nearest = *std::ranges::min_element(flags, {}, distance);
    return *nearest;
}

/// Gives the mode the flags of the level, from left to right. Each spawn point, sandbag wall and resupply cabinet belongs to the nearest
/// flag.
void AddFlags(const SceneBuilder& scene, Battle& battle, CaptureMode& mode)
{
    auto& flags = mode.m_CapturePointCreators;
    for (const auto& flag : scene.All("CapturePointCreator"))
        flags.push_back(flag->Get<CapturePointCreator>());
    std::ranges::sort(flags, {}, [](const auto& flag) { return flag->Object().LocalPosition().x; });
    for (const auto& spawnPoint : scene.All("SpawnPoint"))
        FindNearestFlag(*spawnPoint, flags).m_SpawnPoints.push_back(spawnPoint->Get<SpawnPoint>());
    for (const auto& sandbags : scene.All("SandbagSpawnPoint"))
        FindNearestFlag(*sandbags, flags).m_SandbagSpawnPoints.push_back(sandbags);
    for (const auto& cabinet : scene.All("ResupplyCabinet"))
        FindNearestFlag(*cabinet, flags).m_ResupplyCabinets.push_back(cabinet->Get<ResupplyCabinet>());
    battle.AddPool("CapturePoint", static_cast<int>(flags.size()));    // one for each creator
    mode.m_AllySpawnPoint = scene.GetOnly("AllySpawnPoint");
    mode.m_EnemySpawnPoint = scene.GetOnly("EnemyEntrance");
    SetDefaultTargetOfAllies(scene, battle);
}

void AddVehicles(Battle& battle, std::initializer_list<const char*> names, int countOfEach)
{
    for (const char* name : names)
        battle.AddVehicles(name, countOfEach);
}

/// Adds a battle in which two armies fight for flags and the players can buy support.
template <class Mode>
void AddFrontLineBattle(SceneBuilder& scene, Battle& battle)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    AddFlags(scene, battle, *mode);
    mode->m_CloseAirSupportSpawnPoint = scene.GetOnly("CloseAirSupportSpawnPoint");
    AddWarShop(scene);
    constexpr int countOfEach = 1;
    AddVehicles(battle, {"AllyHMGV", "AllyIFV", "AllyLightGunship"}, countOfEach);
}

const SceneContent FrontLineScene("FrontLine", [](SceneBuilder& scene) {
    Battle battle(scene, "front_line");
    AddFrontLineBattle<FrontLine>(scene, battle);
    AddVehicles(battle, {"EnemyHMGV", "EnemyIFV"}, 2);
});

const SceneContent FrontLineZScene("FrontLineZ", [](SceneBuilder& scene) {
    Battle battle(scene, "front_line_z");
    AddFrontLineBattle<FrontLineZ>(scene, battle);
    battle.AddPool("EnemyZombie", 16);
});

const SceneContent ArmoredStrikeScene("ArmoredStrike", [](SceneBuilder& scene) {
    constexpr float HelicopterX = 33;    // next to the players' spawn points, because the helicopter has just brought them
    Battle battle(scene, "armored_strike");
    const auto mode = battle.Managers.Add<ArmoredStrike>();
    battle.AddMatch(scene, *mode);
    AddFlags(scene, battle, *mode);
    AddTicketDisplay(scene, *mode);
    AddVehicles(battle, {"AllyHMGV", "EnemyHMGV", "AllyIFV", "EnemyIFV"}, 3);
    AddVehicles(battle, {"AllyMBT", "EnemyMBT"}, 2);
    AddVehicles(battle, {"AllyLightGunship"}, 1);
    mode->m_StartingSceneryHeloAnimator = AddAircraft(scene, "StartingSceneryHelo", {HelicopterX, 0});
});

const SceneContent OverlordScene("Overlord", [](SceneBuilder& scene) {
    Battle battle(scene, "overlord");
    const auto mode = battle.Managers.Add<Overlord>();
    battle.AddMatch(scene, *mode);
    AddFlags(scene, battle, *mode);
    mode->m_EnemyMinimumSpawnPoint = scene.GetOnly("EnemyMinimumSpawnPoint");
    mode->m_BunkerSpawnPoints = scene.All("BunkerSpawnPoint");
    for (const auto& howitzer : scene.All("Howitzer"))
        mode->m_HowitzerControllers.push_back(howitzer->Get<HowitzerController>());
    AddVehicles(battle, {"EnemyBunker", "AllyHMGV", "EnemyHMGV"}, 4);
    AddVehicles(battle, {"AllyIFV", "EnemyIFV"}, 2);
    AddVehicles(battle, {"AllyMBT", "EnemyMBT"}, 1);
});

const SceneContent ExterminationScene("Extermination", [](SceneBuilder& scene) {
    Battle battle(scene, "extermination");
    const auto mode = battle.Managers.Add<Extermination>();
    battle.AddMatch(scene, *mode);
    SetDefaultTargetOfAllies(scene, battle);
    mode->m_HQSpawnPoint = scene.GetOnly("HQSpawnPoint");
    mode->m_AllySpawnPoint = scene.GetOnly("AllySpawnPoint");
    mode->m_EnemySpawnPoint = scene.GetOnly("EnemyEntrance");
    battle.Managers.Get<InGameUnitManager>()->m_EnemyDefaultTargetPoint = mode->m_HQSpawnPoint;
    battle.AddPool("HQ", 1);
    battle.AddPool("EnemyTerminator", 5);
    AddVehicles(battle, {"AllyHMGV", "AllyIFV"}, 1);
    mode->m_WaveText = AddWaveCounter(scene);
    AddHQWarning(scene, *mode);
});
}
}
