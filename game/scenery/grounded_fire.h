#pragma once

#include "game/weapons/projectile.h"

namespace Korvane {
/// A patch of burning ground. On the master's machine it regularly creates flames, which damage the targets that stand in them.
class GroundedFire : public Component {
public:
    Weapon::ProjectileData m_Flame;    // damage, size and targets of the flames; set by the grenade that lit the fire

private:
    void OnEnable() override;
    Routine CoBurn();
};
}
