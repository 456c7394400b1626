#pragma once

#include "game/frame/player_data.h"

#include <span>

namespace Korvane {
/// A skill as the screen sells it.
struct SkillOffer {
    Korvane::Skill Skill;
    const std::string *Name, *Description, *Effect;

    /// What it does at a level; the number stands out in this colour.
    std::string EffectText(int level, const std::string& color) const;
};

struct SkillGroup {
    SkillCategory Category;
    const std::string* Title;
    SkillOffer Skills[4];
};

/// In the order of the screen.
std::span<const SkillGroup> SkillGroups();
}
