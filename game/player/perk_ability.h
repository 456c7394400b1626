#pragma once

#include "game/kinds/perk_type.h"

namespace Korvane {
/// An ability that only one perk has, for example a sentry gun or a medic bag. It is a component of the player's object. The ability
/// button uses it, if the player has this perk and the mode lets perks count.
class IPerkAbility {
public:
    virtual ~IPerkAbility() = default;
    virtual PerkType Perk() const = 0;
    virtual void UsePerkAbility() = 0;
};
}
