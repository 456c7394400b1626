#pragma once

#include "engine/storage/json.h"

#include <bitset>

namespace Korvane {
/// What must be earned before it can be chosen for a match. Profiles store each under its name.
enum class Content : uint8_t {
    NormalDifficulty, HardDifficulty, ExtremeDifficulty, NightmareDifficulty, UltraNightmareDifficulty,
    HellsHighwayDifficulty,
#define EARNED_MODE(number, name) GameMode##name,
#include "game/kinds/modes.inc"
    GameSpawnSpeedFast, GameSpawnSpeedSuperFast, GameLength,
    Count
};

class PlayableContent {
public:
    /// Three modes are open from the start.
    PlayableContent();

    bool IsUnlocked(Content content) const { return m_Unlocked[static_cast<size_t>(content)]; }
    void Unlock(Content content) { m_Unlocked.set(static_cast<size_t>(content)); }
    void UnlockFirstModes();

    Json AsJson() const;
    void FromJson(const Json& json);

private:
    std::bitset<static_cast<size_t>(Content::Count)> m_Unlocked;
};
}
