#pragma once

#include "game/characters/base_character_controller.h"

namespace Korvane {
/// A building that counts as a unit: its opponents attack it like a soldier. When it is destroyed, it explodes and disappears.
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
