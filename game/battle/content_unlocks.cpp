#include "game/battle/content_unlocks.h"

#include "game/frame/mode_table.h"
#include "game/kinds/content.h"

namespace Korvane {
namespace {
struct DifficultyUnlock {
    Difficulty Cleared;
    Content Unlocked;
};
constexpr DifficultyUnlock DifficultyUnlocks[] = {
    {Difficulty::Easy, Content::NormalDifficulty},
    {Difficulty::Normal, Content::HardDifficulty},
    {Difficulty::Hard, Content::ExtremeDifficulty},
    {Difficulty::Extreme, Content::NightmareDifficulty},
    {Difficulty::Nightmare, Content::UltraNightmareDifficulty},
    {Difficulty::UltraNightmare, Content::HellsHighwayDifficulty},
};
}

/// Unlocks what the player has earned with this match, and returns what is new.
std::vector<Content> UnlockContent(PlayableContent& content, GameMode mode, bool isCleared, Difficulty difficulty,
                                   GameSpawnSpeed spawnSpeed)
{
    std::vector<Content> unlocked;
    const auto tryUnlock = [&](Content item) {
        if (content.IsUnlocked(item))
            return false;
        content.Unlock(item);
        unlocked.push_back(item);
        return true;
    };

    if (isCleared) {
        for (const auto& step : DifficultyUnlocks) {
            if (step.Cleared == difficulty)
                tryUnlock(step.Unlocked);
        }
        if (HasTrait(mode, ModeTrait::UnlocksLengthAndSpeed)) {
            if (spawnSpeed == GameSpawnSpeed::Normal)
                tryUnlock(Content::GameSpawnSpeedFast);
            else if (spawnSpeed == GameSpawnSpeed::Fast)
                tryUnlock(Content::GameSpawnSpeedSuperFast);
            tryUnlock(Content::GameLength);
        }
    }
    for (const auto& candidate : Modes()) {
        const auto requiredContent = RequiredContentOf(candidate.Mode);    // empty: the mode is never locked
        if (candidate.UnlockedBy != mode || !requiredContent)
            continue;
        const bool isNew = tryUnlock(*requiredContent);
        if (isNew)
            break;    // a match unlocks one mode at most
    }
    return unlocked;
}
}
