#pragma once

#include "game/weapons/projectile.h"

namespace Korvane {
/// A patch of ground that burns for a while. The master's breathes out flames, which hurt everybody who stands in them.
class GroundedFire : public Component {
public:
    /// Set by who lights it.
    Weapon::ProjectileData m_Flame;

private:
    void OnEnable() override;
    Routine CoBurn();
};
}
