// Whole battles without a picture: how much faster than real time they run, and what their beginning costs.

#include "content/scenes/battle.h"
#include "engine/core/random.h"
#include "engine/loop.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"

#include <benchmark/benchmark.h>

using namespace Korvane;

namespace {
constexpr float Width = 60, FrameSeconds = 1 / 60.0f;
constexpr Equipment Weapons[] = {Equipment::Weapon_MK18, Equipment::Weapon_AK47, Equipment::Weapon_MP5, Equipment::Weapon_M870,
                                 Equipment::Weapon_Glock17, Equipment::Weapon_M249};

const SceneContent Field("BenchField", [](SceneBuilder& scene) { Battle(scene, Width); });

void SpawnSoldier(UnitTeam team)
{
    auto& units = InGameUnitManager::Instance();
    const float inwards = Random::Float(1, Width / 2 - 4);
    auto& unit = team == UnitTeam::Ally ? units.SpawnAlly("Ally", {inwards, 0}) : units.SpawnEnemy("Enemy", {Width - inwards, 0});
    unit.Get<HumanoidCharacterController>()->GenerateWeapon(Random::Pick(Weapons));
}

/// Keeps as many soldiers fighting as the first argument says, half on each side. Counts game seconds a second.
void SoldiersFight(benchmark::State& state)
{
    Random::Seed(1);
    Scenes::Load("BenchField");
    for (int i = 0; i < 5; ++i)
        Loop::Frame(FrameSeconds);
    const auto strength = static_cast<size_t>(state.range(0) / 2);
    for (auto _ : state) {
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            while (InGameUnitManager::Instance().GetSpawnedUnits(team).size() < strength)
                SpawnSoldier(team);
        }
        Loop::Frame(FrameSeconds);
    }
    state.counters["timesRealTime"] =
        benchmark::Counter(static_cast<double>(state.iterations()) * static_cast<double>(FrameSeconds), benchmark::Counter::kIsRate);
    World::Get().Clear();
}
BENCHMARK(SoldiersFight)->Arg(12)->Arg(60)->Unit(benchmark::kMillisecond)->MinTime(3);

void BattleBegins(benchmark::State& state)
{
    for (auto _ : state) {
        Scenes::Load("BenchField");
        for (int i = 0; i < 3; ++i)
            Loop::Frame(FrameSeconds);
    }
    World::Get().Clear();
}
BENCHMARK(BattleBegins)->Unit(benchmark::kMillisecond);
}
