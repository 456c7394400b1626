#pragma once

#include "game/frame/game_settings.h"
#include "game/kinds/skill.h"

#include <limits>

namespace Korvane {
/// What each level of a skill brings.
struct SkillStep {
    float Promised;                                         // as the shop writes it
    float Given;                                            // as the fight counts it
    float Most = std::numeric_limits<float>::infinity();    // levels that count; 1.2: the second one brings a fifth of the first

    /// Of those in a profile, which may hold more.
    float Counted(int level) const { return std::min(static_cast<float>(level), Most); }
    int ForSale() const { return static_cast<int>(std::min<float>(std::ceil(Most), GameSettings::MaxSkillLevel)); }
};

SkillStep StepOf(Skill skill);
}
