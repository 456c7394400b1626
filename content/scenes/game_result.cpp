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
void AddWhatWasLeft(SceneBuilder& scene, bool isCleared)
{
    if (isCleared) {
        AddBeside(scene, "props/aftermath_1", -8.4f, 1.5f);
        AddBeside(scene, "props/aftermath_2", -2.2f, 1.3f);
    } else {
        AddBeside(scene, "props/sandbags_wreck", -8.9f, 1.5f);
        AddBeside(scene, "props/fallen_comrade", -7.4f, 1.4f);
        AddBeside(scene, "props/medic_bag", -2.6f, 1.4f);
    }
}

const SceneContent Result("GameResult", &BuildGameResult);
}

void BuildGameResult(SceneBuilder& scene)
{
    AddManagers(scene);
    const auto soldier = AddSoldierStage(scene, -4.9f);
    const auto* mode = FindFacts(GlobalData::GameMode);
    AddSurroundings(scene, mode ? mode->Place : "factory");
    AddWhatWasLeft(scene, GlobalData::GameResultData && GlobalData::GameResultData->IsCleared);
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    AddGameResult(screen)->m_Soldier = soldier;
}
}
