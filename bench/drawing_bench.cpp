// Measures how long a full battle takes to become triangles for the graphics card, compared with the
// least possible work: writing the same triangles from one flat array. Measures the whole frame, too.

#include "content/places/places.h"
#include "content/scenes/battle.h"
#include "content/trials/control_gallery.h"
#include "engine/core/assets.h"
#include "engine/core/random.h"
#include "engine/drawing/canvas.h"
#include "engine/drawing/picture_pack.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/visible.h"
#include "engine/drawing/window.h"
#include "engine/interface/interface.h"
#include "engine/interface/screen_layer.h"
#include "engine/loop.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/in_game_pool_manager.h"
#include "game/battle/in_game_unit_manager.h"
#include "game/kinds/items.h"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace Korvane;

namespace {
constexpr int Figures = 60, Decals = 200, Rounds = 500;
constexpr float Width = 24, FrameSeconds = 1 / 60.0f;

const SceneContent Scene("DrawingBench", [](SceneBuilder& scene) {
    Battle(scene, Width);
    Places::Add(scene, "city", Width);
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    AddControlGallery(screen);
});

void Fill(Canvas& world, Canvas& interface)
{
    world.Begin(1);
    Visible::DrawAll(world);
    interface.Begin(1);
    Interface::Draw(interface);
}

double Seconds(const std::function<void()>& work)
{
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void FullBattleIsDrawn(benchmark::State& state)
{
    Random::Seed(1);
    Window::Open("Korvane", {1920, 1080});
    auto renderer = std::make_unique<Renderer>();
    Scenes::Load("DrawingBench");
    for (int i = 0; i < 5; ++i)
        Loop::RunFrame(FrameSeconds);
    for (int i = 0; i < Figures; ++i) {
        auto& unit = InGameUnitManager::Instance().SpawnAlly("Ally", {Random::Float(2, Width - 2), 0});
        unit.Get<HumanoidCharacterController>()->GenerateWeapon(Equipment::Weapon_MK18);
    }
    for (int i = 0; i < Decals; ++i)
        InGamePoolManager::Instance().Get("WallBloodDecal", {Random::Float(2, Width - 2), Random::Float(0, 2)});
    for (int i = 0; i < 30; ++i)
        Loop::RunFrame(FrameSeconds);

    Canvas world, interface;
    Fill(world, interface);
    // The same triangles as one flat array, whose points still have to be transformed.
    std::vector<Canvas::Vertex> flat;
    std::vector<uint32_t> order;
    for (const auto* canvas : {&world, &interface}) {
        const auto first = static_cast<uint32_t>(flat.size());
        flat.insert(flat.end(), canvas->Vertices().begin(), canvas->Vertices().end());
        for (const uint32_t index : canvas->Indices())
            order.push_back(first + index);
    }
    const Affine place{1, 0, 0, 1, 3, 4};
    std::vector<Canvas::Vertex> vertices(flat.size());
    std::vector<uint32_t> indices(order.size());

    // Takes the fastest of many rounds, because other programs slow down single rounds.
    double filling = 1, floor = 1;
    for (int i = 0; i < Rounds; ++i) {
        filling = std::min(filling, Seconds([&] { Fill(world, interface); }));
        floor = std::min(floor, Seconds([&] {
                             std::transform(flat.begin(), flat.end(), vertices.begin(), [&](const Canvas::Vertex& vertex) {
                                 const Vec2 at = place * Vec2{vertex.x, vertex.y};
                                 return Canvas::Vertex{at.x, at.y, vertex.Tint, vertex.u, vertex.v};
                             });
                             std::copy(order.begin(), order.end(), indices.begin());
                             benchmark::DoNotOptimize(vertices.data());
                             benchmark::DoNotOptimize(indices.data());
                         }));
    }
    // The whole frame is measured separately, because drawing without a graphics card empties the processor's caches.
    for (auto _ : state) {
        Fill(world, interface);
        renderer->Draw(world, interface, {});
        Window::Present();
    }
    state.counters["timesFloor"] = filling / floor;
    state.counters["fillingMs"] = filling * 1000;
    state.counters["triangles"] = static_cast<double>(order.size() / 3);
    state.counters["drawCalls"] = renderer->DrawCalls();
    World::Get().Clear();
    renderer.reset();
    Window::Close();
}
BENCHMARK(FullBattleIsDrawn)->Unit(benchmark::kMillisecond)->MinTime(2)->MeasureProcessCPUTime()->UseRealTime();

/// Measures a fight as players see it, some seconds after its start. Without a graphics
/// card, compare the processor time: unlike the clock, it hardly depends on other programs.
void SceneIsDrawn(benchmark::State& state, const char* scene)
{
    constexpr int Frames = 600;
    Random::Seed(1);
    Window::Open("Korvane", {1920, 1080});
    auto renderer = std::make_unique<Renderer>();
    Scenes::Load(scene);
    for (int i = 0; i < Frames; ++i)
        Loop::RunFrame(FrameSeconds);
    Canvas world, interface;
    for (auto _ : state) {
        Fill(world, interface);
        renderer->Draw(world, interface, {});
        Window::Present();
    }
    state.counters["triangles"] = static_cast<double>((world.Indices().size() + interface.Indices().size()) / 3);
    state.counters["drawCalls"] = renderer->DrawCalls();
    World::Get().Clear();
    renderer.reset();
    Window::Close();
}
BENCHMARK_CAPTURE(SceneIsDrawn, Bodycount, "Bodycount")->Unit(benchmark::kMillisecond)->MinTime(2)->MeasureProcessCPUTime()->UseRealTime();
BENCHMARK_CAPTURE(SceneIsDrawn, Skirmish, "Skirmish")->Unit(benchmark::kMillisecond)->MinTime(2)->MeasureProcessCPUTime()->UseRealTime();

/// Measures how long all drawings take to load, which delays the first frame.
void AllDrawingsAreLoaded(benchmark::State& state)
{
    size_t bytes = 0;
    for (auto _ : state) {
        bytes = 0;
        for (const auto& [name, picture] : PicturePack::Read(Assets::Path("drawings.pack"))) {
            for (const auto& part : picture.Parts)
                bytes += part.Shape.Vertices.size() * sizeof(Mesh::Vertex) + part.Shape.Triangles.size() * sizeof(uint16_t);
        }
    }
    state.counters["megabytes"] = static_cast<double>(bytes) / 1e6;
}
BENCHMARK(AllDrawingsAreLoaded)->Unit(benchmark::kMillisecond);
}
