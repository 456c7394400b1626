#pragma once

#include "engine/drawing/drawing.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// Provides the icons of perks, abilities and network delays, and the pictures of shields.
namespace SpriteManager {
Drawing GetPerkIcon(PerkType type);
Drawing GetAbilityIcon(AbilityType type);

/// Returns the picture of a shield in a figure's hand. For an item that is no shield, logs an error and returns the ballistic shield.
Drawing GetShieldSprite(Equipment shieldType);

/// `ping`: the network delay in milliseconds.
Drawing GetPingIcon(int ping);
}
}
