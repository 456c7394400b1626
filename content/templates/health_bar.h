#pragma once

#include "engine/drawing/world_label.h"
#include "game/kinds/damage_info.h"

namespace Korvane {
/// The color of a health bar shows the team, because the figures of both teams may have any color.
constexpr Color HealthBarColor(UnitTeam team) { return team == UnitTeam::Enemy ? Color::Hex(0xff5a4d) : Color::Hex(0x43d17a); }

/// Makes a bar faint while its value is high, so that wounded characters stand out in a crowd. An enemy's bar is faint only while it is
/// full, an ally's bar while it is at least half full.
inline void DimWhileHealthy(WorldBar& bar, UnitTeam team)
{
    bar.m_HealthyFill = team == UnitTeam::Enemy ? 1 : 0.5f;
    bar.m_HealthyAlpha = 0.38f;
}
}
