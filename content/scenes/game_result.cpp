// After a match: the soldier who fought it, and what it has brought him.

#include "content/scenes/managers.h"
#include "content/scenes/soldier_stage.h"
#include "content/screens/game_result.h"
#include "engine/interface/screen_layer.h"
#include "game/frame/global_data.h"
#include "game/frame/mode_table.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/game_result.h"

using namespace Korvane;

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

void Build(SceneBuilder& scene)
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

const SceneContent Result("GameResult", &Build);

/// The menus do so before a match.
class PerkChoice : public Component {
    void OnCreate() override { GlobalData::ActivePerk = PerkType::Rifleman; }
};

/// A result to look at.
void BuildSample(SceneBuilder& scene, GameResultData result)
{
    GlobalData::GameMode = result.GameMode;
    GlobalData::GameResultData = std::move(result);
    Build(scene);
    scene.Add("Perk").Add<PerkChoice>();
}

const SceneContent GoodMatch("GameResultSample", [](SceneBuilder& scene) {
    BuildSample(scene, {.GameMode = GameMode::Onslaught, .Difficulty = Difficulty::Hard, .Kills = 187, .Carnages = 23,
                        .RewardCash = 412, .ExtraCash = 96, .RewardEXP = 890, .ExtraEXP = 455, .PerkType = PerkType::Rifleman,
                        .PerkLevel = 6, .PerkEXP = 310, .PerkTier = 0, .PlayTime = 754,
                        .UnlockedContent = {"ExtremeDifficulty", "SpawnSpeedFast", "GameLength", "GameModeTermination"}, .IsCleared = true});
});

const SceneContent LastLevel("GameResultPrivilege", [](SceneBuilder& scene) {
    BuildSample(scene, {.GameMode = GameMode::Siege, .Difficulty = Difficulty::HellsHighway, .Kills = 412, .Carnages = 88,
                        .RewardCash = 905, .ExtraCash = 640, .RewardEXP = 3100, .ExtraEXP = 2900, .PerkType = PerkType::Rifleman,
                        .PerkLevel = 49, .PerkEXP = 29000, .PerkTier = 5, .PlayTime = 2210, .UnlockedContent = {}});
});
}
