#pragma once

#include "game/characters/health.h"

namespace Korvane {
/// A cure for the soldier and his armour alike; vehicles and cover get nothing. `overHeal`: how much goes above the maximum, as its share.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType type, float overHeal = 0);
}
