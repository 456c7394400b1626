#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"

namespace Korvane::Weapon {
/// An attack aircraft: it flies past the player and fires a burst at the ground before him, each round a little farther.
class CloseAirSupport : public NetworkComponent {
public:
    // Set by the template. It flies along its own x axis.
    float m_MoveSpeed = 60;    // units a second
    float m_Damage = 200, m_ExplosiveRadius = 10;
    float m_AttackDistance = 5;    // units before the player
    float m_ProjectileLaunchSpeed = 60;
    float m_FireRate = 0.05f;    // seconds
    uint32_t m_HitMask = 0;
    std::string m_BulletTemplateName = "A10Bullet";
    Ref<SceneObject> m_ShootPoint;
    Sound m_FireSound;

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;
    Routine CoAttack(Vec2 attackPoint);
    void SyncCloseAirSupportVFX();

    bool m_Firing = false;
};
}
