#pragma once

#include "game/characters/health.h"

/// A cure for the soldier and his armour alike; vehicles and cover get nothing. A privileged medic's goes above the maximum.
void HealAndRepair(Health& target, int healerViewID, float amount, HealthHealType type, bool overHeals);

/// For `Receive`: who decides about it may call, and any friend unless it is the enemy's.
std::function<bool(int sender)> FromHelpersOf(const NetworkComponent& thing);
