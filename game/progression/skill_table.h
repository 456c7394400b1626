#pragma once

#include "game/frame/language_scheme.h"
#include "game/frame/player_data.h"

#include <span>

namespace Korvane {
/// A skill as the screen sells it.
struct SkillOffer {
    using Texts = decltype(I18N::LanguageScheme::skillsView);
    Korvane::Skill Skill;
    std::string Texts::* Name;
    std::string Texts::* Description;
    std::string Texts::* Effect;

    /// What it does at a level; the number stands out in this colour.
    std::string EffectText(int level, const std::string& color) const;
};

struct SkillGroup {
    SkillCategory Category;
    std::string SkillOffer::Texts::* Title;
    SkillOffer Skills[4];
};

/// In the order of the screen.
std::span<const SkillGroup> SkillGroups();
}
