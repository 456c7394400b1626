#include "content/scenes/game_result.h"
#include "game/frame/global_data.h"
#include "game/kinds/content.h"
#include "game/kinds/modes.h"

namespace Korvane {
namespace {
/// Builds the result screen for a match that wasn't played.
void BuildSample(SceneBuilder& scene, GameResultData result)
{
    GlobalData::GameMode = result.GameMode;
    GlobalData::ActivePerk = result.PerkType;
    GlobalData::GameResultData = std::move(result);
    BuildGameResult(scene);
}

const SceneContent ClearedMatchScene("GameResultSample", [](SceneBuilder& scene) {
    BuildSample(scene, {.GameMode = GameMode::Onslaught,
                        .Difficulty = Difficulty::Hard,
                        .Kills = 187,
                        .Carnages = 23,
                        .RewardCash = 412,
                        .ExtraCash = 96,
                        .RewardEXP = 890,
                        .ExtraEXP = 455,
                        .PerkType = PerkType::Rifleman,
                        .PerkLevel = 6,
                        .PerkEXP = 310,
                        .PerkTier = 0,
                        .PlayTime = 754,
                        .UnlockedContent = {Content::ExtremeDifficulty, Content::GameSpawnSpeedFast, Content::GameLength,
                                            Content::GameModeTermination},
                        .IsCleared = true});
});

const SceneContent PrivilegeScene("GameResultPrivilege", [](SceneBuilder& scene) {
    BuildSample(scene, {.GameMode = GameMode::Siege,
                        .Difficulty = Difficulty::HellsHighway,
                        .Kills = 412,
                        .Carnages = 88,
                        .RewardCash = 905,
                        .ExtraCash = 640,
                        .RewardEXP = 3100,
                        .ExtraEXP = 2900,
                        .PerkType = PerkType::Rifleman,
                        .PerkLevel = 49,
                        .PerkEXP = 29000,
                        .PerkTier = 5,
                        .PlayTime = 2210,
                        .UnlockedContent = {}});
});
}
}
