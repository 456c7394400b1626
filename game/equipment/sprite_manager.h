#pragma once

#include "engine/drawing/drawing.h"
#include "game/kinds/ability_type.h"
#include "game/kinds/equipment.h"
#include "game/kinds/perk_type.h"

namespace Korvane {
/// The small pictures that stand for a kind of thing: perks, abilities, a shield, a quick or slow network.
namespace SpriteManager {
Drawing GetPerkIcon(PerkType type);
Drawing GetAbilityIcon(AbilityType type);

/// As it is carried. What is no shield is logged and shows the ballistic one.
Drawing GetShieldSprite(Equipment shieldType);

/// How good a network delay is; in milliseconds.
Drawing GetPingIcon(int ping);
}
}
