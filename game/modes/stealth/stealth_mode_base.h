#pragma once

#include "game/modes/framework/game_mode_base.h"

namespace Korvane {
/// Nobody has noticed the players yet, or everybody has.
enum class StealthStatus : int32_t { Stealth = 0, Loud };

/// A mission that begins unseen.
class StealthModeBase : public GameModeBase {
public:
    using Base = GameModeBase;

    StealthStatus m_StealthStatus = StealthStatus::Stealth;
};
}
