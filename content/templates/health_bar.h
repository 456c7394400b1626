#pragma once

#include "engine/drawing/world_label.h"
#include "game/kinds/damage_info.h"

namespace Korvane {
/// What floats above a body tells who is who, whatever the body wears.
constexpr Color HealthBarColor(UnitTeam team) { return team == UnitTeam::Enemy ? Color::Hex(0xff5a4d) : Color::Hex(0x43d17a); }

/// Of friends, only those who need help speak up.
inline void Whisper(WorldBar& bar, UnitTeam team)
{
    bar.m_Well = team == UnitTeam::Enemy ? 1 : 0.5f;
    bar.m_WellAlpha = 0.38f;
}
}
