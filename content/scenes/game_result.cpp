#include "content/scenes/game_result.h"

#include "content/scenes/managers.h"
#include "content/scenes/soldier_stage.h"
#include "content/screens/game_result.h"
#include "engine/interface/screen_layer.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/game_result.h"

namespace Korvane {
namespace {
/// Adds things that were left after the battle, at the left of the view.
void AddBattleRemains(SceneBuilder& scene, bool isWon)
{
    if (isWon) {
        AddProp(scene, {.Picture = "props/aftermath_1", .X = -8.4f, .Scale = 1.5f});
        AddProp(scene, {.Picture = "props/aftermath_2", .X = -2.2f, .Scale = 1.3f});
    } else {
        AddProp(scene, {.Picture = "props/sandbags_wreck", .X = -8.9f, .Scale = 1.5f});
        AddProp(scene, {.Picture = "props/fallen_comrade", .X = -7.4f, .Scale = 1.4f});
        AddProp(scene, {.Picture = "props/medic_bag", .X = -2.6f, .Scale = 1.4f});
    }
}

const SceneContent ResultScene("GameResult", &BuildGameResult);
}

void BuildGameResult(SceneBuilder& scene)
{
    AddManagers(scene);
    constexpr float SoldierX = -4.9f;    // in the left half of the view, beside the result
    const auto soldier = AddSoldierStage(scene, SoldierX);
    const auto* mode = FindModeFacts(GlobalData::GameMode);    // null if this scene is opened without a match
    AddSurroundings(scene, mode ? mode->Place : "factory");
    const bool isWon = GlobalData::GameResultData && GlobalData::GameResultData->IsCleared;
    AddBattleRemains(scene, isWon);
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    AddGameResult(screen)->m_Soldier = soldier;
}
}
