#pragma once

#include "engine/core/math.h"

/// Body colors that tell players the side and the kind of a unit.
namespace Korvane::UnitColor {
constexpr Color AllyUnitColor = Color::Hex(0x00ffa9);
constexpr Color EnemyUnitColor = Color::Hex(0x000000);
constexpr Color EnemyZombieColor = Color::Hex(0x00cf34);
constexpr Color EnemyEnhancedZombieColor = Color::Hex(0xcc4f00);
constexpr Color EnemyGiantZombieColor = Color::Hex(0xff2b00);
constexpr Color PossessedEnemyUnitColor = Color::Hex(0x5a2bd0);
constexpr Color AllyFlagColor = Color::Hex(0xff7b10);
}
