// Measures how much saving delays a frame. The profile owns every item and has a long history.

#include "content/scenes/managers.h"
#include "engine/loop.h"
#include "engine/platform/games_service.h"
#include "engine/scene/scenes.h"
#include "engine/storage/files.h"
#include "game/equipment/item_table.h"
#include "game/frame/cloud_data_manager.h"
#include "game/frame/ledgers.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/view_manager.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <unistd.h>

using namespace Korvane;

namespace {
constexpr int Rows = 10'000;

const SceneContent Managers("FrameBench", [](SceneBuilder& scene) { AddManagers(scene); });

/// A profile in a temporary folder that owns every item.
class FullProfile {
public:
    FullProfile() : m_Folder(std::filesystem::temp_directory_path() / ("korvane-bench-" + std::to_string(getpid())))
    {
        Files::SetFolder(m_Folder);
        Scenes::Load("FrameBench");
        Loop::RunFrame(1 / 60.0f);
        GamesService::Current().SignIn(false);    // so that each save is sent to the cloud as well
        CloudDataManager::AllowOverwriting();
        auto& data = PlayerDataManager::SavedData();
        for (const auto& item : Items()) {
            data.AddEquipment(item.Value);
            if (item.Kind == ItemKind::Weapon)
                data.GetWeaponUpgradeGroup(item.Value);
        }
        auto& book = AccountBookManager::AccountBook();
        for (int i = 0; i < Rows; ++i)
            book.c.push_back({"2026/12/24 18:00:00", TransactionType::GameClearReward, 100, 100 * i});
        AccountBookManager::Instance().Save();
        PlayerDataManager::Instance().Save();
        Files::Flush();
    }
    ~FullProfile()
    {
        World::Get().Clear();
        Files::Flush();
        std::filesystem::remove_all(m_Folder);
    }

private:
    std::filesystem::path m_Folder;
};

/// Measures a purchase, which adds a row to the account book, and the save after it.
void Purchase(benchmark::State& state)
{
    const FullProfile player;
    for (auto _ : state) {
        auto& data = PlayerDataManager::SavedData();
        data.SpendCash(TransactionType::PurchaseEquipment, 25);
        PlayerDataManager::Instance().Save();
        state.PauseTiming();
        Files::Flush();    // writing runs on another thread and doesn't delay the frame
        state.ResumeTiming();
    }
}
BENCHMARK(Purchase)->Unit(benchmark::kMillisecond);

/// Measures the time from an empty program to the main menu, without drawing.
void StartToMainMenu(benchmark::State& state)
{
    const FullProfile player;
    for (auto _ : state) {
        World::Get().Clear();
        Scenes::Load("Start");
        do {
            Loop::RunFrame(1 / 60.0f);
        } while (!View::ViewManager::CurrentView());
    }
}
BENCHMARK(StartToMainMenu)->Unit(benchmark::kMillisecond);
}
