#pragma once

#include "engine/room/network_component.h"
#include "engine/sound/sound.h"

namespace Korvane::Weapon {
/// An attack aircraft. It flies straight ahead, fires a burst at the ground in front of the master's player, and disappears. Each round
/// hits a little farther ahead than the one before.
class CloseAirSupport : public NetworkComponent {
public:
    // Set in `content/templates`, or left at these defaults.
    float m_MoveSpeed = 60;    // units a second
    float m_Damage = 200;
    float m_ExplosiveRadius = 10;          // units
    float m_AttackDistance = 5;            // units; the aircraft comes from the left and opens fire this far before it is above the player
    float m_ProjectileLaunchSpeed = 60;    // units a second
    float m_FireRate = 0.05f;              // seconds between two rounds
    uint32_t m_HitMask = 0;                // the layers that the explosions of the rounds damage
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
