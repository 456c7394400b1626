#pragma once

#include "engine/storage/json.h"

#include <set>

namespace Korvane {
enum class Content : uint8_t;    // include game/kinds/content.h for its enumerators

/// The modes, difficulties and other options of a match that the player has unlocked.
class PlayableContent {
public:
    /// Unlocks the modes that every player has from the start.
    PlayableContent();

    bool IsUnlocked(Content content) const { return m_Unlocked.contains(content); }
    void Unlock(Content content) { m_Unlocked.insert(content); }
    void UnlockInitialModes();

    Json AsJson() const;
    void FromJson(const Json& json);

private:
    std::set<Content> m_Unlocked;
};
}
