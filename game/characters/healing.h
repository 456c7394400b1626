#pragma once

#include "game/characters/health.h"

namespace Korvane {
/// Heals a living target, such as a soldier or a player, and repairs its armor by the same amount. Does nothing to vehicles and obstacles.
/// `item`: what heals, for example a medkit; not a skill or a privilege. `maxOverHealShare`: how far the healing may exceed the maximum
/// health, as a share of it; 0: not at all.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType item, float maxOverHealShare = 0);
}
