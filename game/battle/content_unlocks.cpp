#include "game/battle/content_unlocks.h"

#include "engine/core/enum_name.h"
#include "game/frame/mode_table.h"
#include "game/kinds/content.h"

namespace Korvane {
namespace {
/// What is cleared, and what that opens.
constexpr std::pair<Difficulty, Content> DifficultySteps[] = {
    {Difficulty::Easy, Content::NormalDifficulty},
    {Difficulty::Normal, Content::HardDifficulty},
    {Difficulty::Hard, Content::ExtremeDifficulty},
    {Difficulty::Extreme, Content::NightmareDifficulty},
    {Difficulty::Nightmare, Content::UltraNightmareDifficulty},
    {Difficulty::UltraNightmare, Content::HellsHighwayDifficulty},
};
}

std::vector<std::string> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                       GameSpawnSpeed spawnSpeed)
{
    std::vector<std::string> unlocked;
    const auto open = [&](Content opened, const std::string& name) {
        if (content.IsUnlocked(opened))
            return false;
        content.Unlock(opened);
        unlocked.push_back(name);
        return true;
    };

    if (isCleared) {
        for (const auto& [cleared, next] : DifficultySteps) {
            if (cleared == difficulty)
                open(next, EnumName(next));
        }
        if (HasTrait(mode, ModeTrait::Paced)) {
            if (spawnSpeed == GameSpawnSpeed::Normal)
                open(Content::GameSpawnSpeedFast, "SpawnSpeedFast");
            else if (spawnSpeed == GameSpawnSpeed::Fast)
                open(Content::GameSpawnSpeedSuperFast, "SpawnSpeedSuperFast");
            open(Content::GameLength, "GameLength");
        }
    }
    for (const auto& next : Modes()) {
        const auto lock = LockOf(next.Mode);
        if (next.OpenedBy == mode && lock && open(*lock, EnumName(*lock)))
            break;    // one match opens one mode
    }
    return unlocked;
}
}
