#pragma once

#include "engine/core/math.h"
#include "game/kinds/damage_info.h"

/// What floats above a body tells who is who, whatever the body wears.
constexpr Color HealthBarColor(Korvane::UnitTeam team)
{
    return team == Korvane::UnitTeam::Enemy ? Color::Hex(0xff5a4d) : Color::Hex(0x43d17a);
}
