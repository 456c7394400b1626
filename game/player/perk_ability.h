#pragma once

#include "game/kinds/perk_type.h"

namespace Korvane {
/// What only one perk can do, as a component of the player's object: a sentry gun, a medic bag, an ally. Whoever has that
/// perk reaches it with the ability button, where the mode lets perks count.
class IPerkAbility {
public:
    virtual ~IPerkAbility() = default;
    virtual PerkType Perk() const = 0;
    virtual void UsePerkAbility() = 0;
};
}
