#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane {
/// A building that counts as somebody: it is shot at like a soldier and falls like an obstacle, with two explosions.
class ObstacleCharacterController : public BaseCharacterController {
public:
    using Base = BaseCharacterController;

private:
    void OnCreate() override;
    void OnReinitialize() override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;
    void SyncDead();
};
}
