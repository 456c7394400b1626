// After a match: the soldier who fought it, and what it has brought him.

#include "content/scenes/managers.h"
#include "content/scenes/soldier_stage.h"
#include "content/screens/game_result.h"
#include "engine/interface/screen_layer.h"
#include "game/frame/global_data.h"
#include "game/frame/player_data_manager.h"
#include "game/menus/game_result.h"

using namespace Korvane;

namespace {
void Build(SceneBuilder& scene)
{
    AddManagers(scene);
    const auto soldier = AddSoldierStage(scene, "factory", -4.9f);
    auto& screen = scene.Add("Screen");
    screen.Add<ScreenLayer>();
    AddGameResult(screen)->m_Soldier = soldier;
}

const SceneContent Result("GameResult", &Build);

/// The menus do so before a match.
class PerkChoice : public Component {
    void OnCreate() override { GlobalData::ActivePerk = &PlayerDataManager::SavedData().GetPerkData(PerkType::Rifleman); }
};

/// To look at: a good match, with two new levels and all kinds of news.
const SceneContent Sample("GameResultSample", [](SceneBuilder& scene) {
    GlobalData::GameMode = GameMode::Onslaught;
    GlobalData::GameResultData = {.GameMode = GameMode::Onslaught, .Difficulty = Difficulty::Hard, .Kills = 187, .Carnages = 23,
                                  .RewardCash = 412, .ExtraCash = 96, .RewardEXP = 890, .ExtraEXP = 455, .PerkType = PerkType::Rifleman,
                                  .PerkLevel = 6, .PerkEXP = 310, .PerkTier = 0, .PlayTime = 754,
                                  .UnlockedContent = {"ExtremeDifficulty", "SpawnSpeedFast", "GameLength", "GameModeTermination"}};
    Build(scene);
    scene.Add("Perk").Add<PerkChoice>();
});
}
