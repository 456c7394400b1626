// Measures whole battles without drawing: how much faster than real time they run, and how long they take to start.

#include "content/scenes/battle.h"
#include "engine/core/random.h"
#include "engine/loop.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/frame/global_data.h"
#include "game/kinds/items.h"
#include "game/player/player_controller.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <map>

using namespace Korvane;

namespace {
constexpr float Width = 60, FrameSeconds = 1 / 60.0f;
constexpr int FightFrames = 3600;    // one minute of game time, however fast the program is
constexpr Equipment Weapons[] = {Equipment::Weapon_MK18, Equipment::Weapon_AK47,    Equipment::Weapon_MP5,
                                 Equipment::Weapon_M870, Equipment::Weapon_Glock17, Equipment::Weapon_M249};

const SceneContent Field("BenchField", [](SceneBuilder& scene) { Battle(scene, Width); });

void SpawnSoldier(UnitTeam team)
{
    auto& units = InGameUnitManager::Instance();
    const float inwards = Random::Float(1, Width / 2 - 4);
    auto& unit = team == UnitTeam::Ally ? units.SpawnAlly("Ally", {inwards, 0}) : units.SpawnEnemy("Enemy", {Width - inwards, 0});
    unit.Get<HumanoidCharacterController>()->GenerateWeapon(Random::Pick(Weapons));
}

/// Returns the processor time of this thread in seconds, which hardly depends on other programs.
double ProcessorSeconds()
{
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) * 1e-9;
}

/// Keeps as many soldiers fighting as the first argument says, half of them on each side. Reports the speed compared
/// with real time and, if half as many soldiers were measured before, how many times longer this battle took.
void SoldiersFight(benchmark::State& state)
{
    Random::Seed(1);
    Scenes::Load("BenchField");
    for (int i = 0; i < 5; ++i)
        Loop::RunFrame(FrameSeconds);
    const auto strength = static_cast<size_t>(state.range(0) / 2);
    const double start = ProcessorSeconds();
    for (auto _ : state) {
        for (const auto team : {UnitTeam::Ally, UnitTeam::Enemy}) {
            while (InGameUnitManager::Instance().GetSpawnedUnits(team).size() < strength)
                SpawnSoldier(team);
        }
        Loop::RunFrame(FrameSeconds);
    }
    const double seconds = ProcessorSeconds() - start;
    static std::map<int64_t, double> costs;    // processor seconds by number of soldiers
    costs[state.range(0)] = seconds;
    if (const auto half = costs.find(state.range(0) / 2); half != costs.end())
        state.counters["timesHalf"] = seconds / half->second;
    state.counters["timesRealTime"] = static_cast<double>(state.iterations()) * static_cast<double>(FrameSeconds) / seconds;
    World::Get().Clear();
}
BENCHMARK(SoldiersFight)->Arg(12)->Arg(60)->Arg(50)->Arg(100)->Arg(200)->Arg(400)->Unit(benchmark::kMillisecond)->Iterations(FightFrames);

/// Measures the largest battle that a player can choose. The player is invulnerable and kills nobody, so the number of enemies
/// never falls. Reports the percentage of frames that take at most `FrameGoal`, and the 95th percentile of the frame times.
void FullestBattle(benchmark::State& state)
{
    constexpr size_t Fighters = 320;
    constexpr double FrameGoal = 0.008;    // seconds; half of a frame at 60 frames a second, the other half is left for drawing
    Random::Seed(1);
    GlobalData::Difficulty = Difficulty::HellsHighway;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::SuperFast;
    Scenes::Load("KillingField");
    for (int i = 0; i < 5; ++i)
        Loop::RunFrame(FrameSeconds);
    const auto frame = [] {
        Loop::RunFrame(FrameSeconds);
        PlayerController::Instance()->SetInvulnerable(1);
    };
    while (InGameUnitManager::Instance().SpawnedEnemies().size() < Fighters)
        frame();
    std::vector<double> times;
    for (auto _ : state) {
        const double start = ProcessorSeconds();
        frame();
        times.push_back(ProcessorSeconds() - start);
    }
    std::sort(times.begin(), times.end());
    const auto within = std::upper_bound(times.begin(), times.end(), FrameGoal) - times.begin();
    state.counters["percentInTime"] = 100.0 * static_cast<double>(within) / static_cast<double>(times.size());
    state.counters["p95Ms"] = 1000 * times[times.size() * 95 / 100];
    World::Get().Clear();
    GlobalData::Difficulty = Difficulty::Easy;
    GlobalData::GameSpawnSpeed = GameSpawnSpeed::Normal;
}
BENCHMARK(FullestBattle)->Unit(benchmark::kMillisecond)->Iterations(FightFrames / 6);

void BattleBegins(benchmark::State& state)
{
    for (auto _ : state) {
        Scenes::Load("BenchField");
        for (int i = 0; i < 3; ++i)
            Loop::RunFrame(FrameSeconds);
    }
    World::Get().Clear();
}
BENCHMARK(BattleBegins)->Unit(benchmark::kMillisecond);
}
