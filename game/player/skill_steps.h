#pragma once

#include "game/kinds/skill.h"

namespace Korvane {
/// What one level of a skill brings.
struct SkillStep {
    float Promised;    // as the shop writes it
    float Given;       // as the fight counts it
};

SkillStep StepOf(Skill skill);
}
