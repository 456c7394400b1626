#pragma once

#include "engine/storage/json.h"

#include <set>

namespace Korvane {
enum class Content : uint8_t;    // its names, and `EnumName`, come with game/kinds/content.h

/// What the player may choose for a match.
class PlayableContent {
public:
    /// Three modes are open from the start.
    PlayableContent();

    bool IsUnlocked(Content content) const { return m_Unlocked.contains(content); }
    void Unlock(Content content) { m_Unlocked.insert(content); }
    void UnlockFirstModes();

    Json AsJson() const;
    void FromJson(const Json& json);

private:
    std::set<Content> m_Unlocked;
};
}
