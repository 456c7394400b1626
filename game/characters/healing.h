#pragma once

#include "game/characters/health.h"

/// A cure for the soldier and his armour alike; vehicles and cover get nothing. A privileged medic's goes above the maximum.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType type, bool overHeals);
