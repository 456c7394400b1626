#pragma once

#include "game/frame/player_data.h"

#include <span>

namespace Korvane {
/// A skill and its texts on the skills screen.
struct SkillOffer {
    Korvane::Skill Skill;
    const std::string *Name, *Description, *Effect;

    /// Returns a text about the effect of the skill at this level. `color` is the color of the numbers in it.
    std::string EffectText(int level, const std::string& color) const;
};

struct SkillGroup {
    SkillCategory Category;
    const std::string* Title;
    SkillOffer Skills[4];
};

/// Returns the groups of skills, in the order of the skills screen.
std::span<const SkillGroup> SkillGroups();
}
