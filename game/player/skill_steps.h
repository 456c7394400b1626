#pragma once

#include "game/frame/game_settings.h"
#include "game/kinds/skill.h"

#include <limits>

namespace Korvane {
/// What one level of a skill adds.
struct SkillStep {
    float DisplayValue;    // the number that the shop shows; a share is shown in percent
    float BonusPerLevel;
    /// The number of levels that have an effect. It may have a fraction: with 1.2, the second level counts as a fifth of a level.
    float MaxCountedLevels = std::numeric_limits<float>::infinity();

    /// Returns how many of a profile's levels have an effect. A profile may contain more levels than `MaxCountedLevels`.
    float CountedLevels(int level) const { return std::min(static_cast<float>(level), MaxCountedLevels); }
    /// Returns the highest level that the shop sells.
    int MaxLevelForSale() const { return static_cast<int>(std::min<float>(std::ceil(MaxCountedLevels), GameSettings::MaxSkillLevel)); }
};

SkillStep SkillStepOf(Skill skill);
}
