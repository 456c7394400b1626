#pragma once

#include "game/ai/gunnery.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/kinds/unit_interfaces.h"

namespace Korvane {
/// What all soldiers of the computer do alike, whether they walk or hold a place: the master picks the closest opponent for
/// them, turns them to him, and lets them fire once they have been ready long enough.
class HumanoidGunnerController : public HumanoidBaseController, public AI::IAttackable {
public:
    bool m_TrackTarget = false;

    void SetAttackDistance(float units) override { m_Gunnery.m_AttackDistance = units; }
    void SetPredelayTimeToAttack(float seconds) override { m_Gunnery.m_PredelayTimeToAttack = seconds; }

    /// Gives him a new weapon with rounds that never end.
    Weapon::WeaponBase& GenerateWeapon(Equipment equipment);
    /// Turns him, for everybody.
    void Face(bool left);
    /// He can't be.
    void Teleport(Vec2 position) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnReinitialize() override;
    void OnWeaponDrop(Weapon::WeaponBase& weapon) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;

    /// This machine decides for him, he is set up, and he lives.
    bool IsActing() const { return IsMaster() && m_IsReady; }
    /// Once all that he needs is there; only where he is decided about.
    virtual void OnReady() {}

    /// As the master has him face, on the other machines.
    void FollowFacing() { m_Gunnery.FacesLeft() ? Flip() : Unflip(); }
    const AI::Target& Target() const { return m_Gunnery.Target(); }

    AI::Gunnery m_Gunnery{*this, 7.5f};

private:
    Routine CoEnterMatch();
    void SyncFlip(bool flipped) { m_Gunnery.FollowFacing(flipped); }

    bool m_IsReady = false;
};
}
