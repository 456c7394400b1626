#include "game/battle/content_unlocks.h"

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

std::vector<Content> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                   GameSpawnSpeed spawnSpeed)
{
    std::vector<Content> unlocked;
    const auto open = [&](Content opened) {
        if (content.IsUnlocked(opened))
            return false;
        content.Unlock(opened);
        unlocked.push_back(opened);
        return true;
    };

    if (isCleared) {
        for (const auto& [cleared, next] : DifficultySteps) {
            if (cleared == difficulty)
                open(next);
        }
        if (HasTrait(mode, ModeTrait::Paced)) {
            if (spawnSpeed == GameSpawnSpeed::Normal)
                open(Content::GameSpawnSpeedFast);
            else if (spawnSpeed == GameSpawnSpeed::Fast)
                open(Content::GameSpawnSpeedSuperFast);
            open(Content::GameLength);
        }
    }
    for (const auto& next : Modes()) {
        const auto lock = LockOf(next.Mode);
        if (next.OpenedBy == mode && lock && open(*lock))
            break;    // one match opens one mode
    }
    return unlocked;
}
}
