#pragma once

#include "game/characters/humanoid_base_controller.h"
#include "game/items/item_base.h"

namespace Korvane {
/// The soldier of the player at this machine.
class PlayerController : public HumanoidBaseController {
public:
    /// None until he has spawned.
    static Ref<PlayerController> Instance() { return s_Instance; }

    void Teleport(Vec3 position) override;

    /// Nothing hurts him for a while; a later call counts anew.
    void SetInvulnerable(float seconds);

    bool m_Crouching = false;
    float m_Movement = 0;    // to the side, for the next physics step
    bool IsCrouchingStill() const { return m_Crouching && m_Movement == 0; }

    /// The one he isn't holding.
    Weapon::WeaponBase* AltWeapon() const { return m_AltWeapon.Get(); }

    std::vector<Equipment> m_Grenades;
    int m_MaxGrenades = 1;
    void AddGrenade(Equipment grenade) { m_Grenades.push_back(grenade); }
    /// With each pick-up in his reach, taken or not.
    Events::ItemEvent& OnItemPickup() { return m_OnItemPickup; }

    /// A weapon on the ground came into his reach, or left it.
    Weapon::WeaponEvent& OnWeaponInRange() { return m_OnWeaponInRange; }
    Weapon::WeaponEvent& OnWeaponOutRange() { return m_OnWeaponOutRange; }

private:
    void OnInitialize() override;
    float CalculateHealthDamage(const NetworkIdentity* attacker, float value, Weapon::DamageType damageType) override;

    double m_InvulnerableUntil = 0;
    inline static Ref<PlayerController> s_Instance;
    Ref<Weapon::WeaponBase> m_AltWeapon;
    Events::ItemEvent m_OnItemPickup;
    Weapon::WeaponEvent m_OnWeaponInRange, m_OnWeaponOutRange;
};
}
