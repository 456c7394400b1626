#pragma once

#include "game/ai/gunnery.h"
#include "game/characters/humanoid_base_controller.h"
#include "game/kinds/unit_interfaces.h"

namespace Korvane {
/// Base class of all AI soldiers. The master controls them: it turns them to the closest opponent and lets them fire.
class HumanoidGunnerController : public HumanoidBaseController, public AI::IAttackable {
public:
    bool m_TrackTarget = false;    // whether the soldier looks for opponents; false after death, and for allies who must hold their fire

    void SetAttackDistance(float units) override { m_Gunnery.m_AttackDistance = units; }
    void SetPredelayTimeToAttack(float seconds) override { m_Gunnery.m_PredelayTimeToAttack = seconds; }

    /// Gives the soldier a new weapon with unlimited reserve ammo.
    Weapon::WeaponBase& GenerateWeapon(Equipment equipment);
    /// Turns the soldier to this side on all machines, unless the soldier has turned a moment ago.
    void Face(bool left);
    /// Throws an error, because AI soldiers can't be teleported.
    void Teleport(Vec2 position) override;

protected:
    void OnCreate() override;
    void OnInitialize() override;
    void OnReinitialize() override;
    void OnWeaponDrop(Weapon::WeaponBase& weapon) override;
    void OnDead(Weapon::DamageType damageType, float damageGiverDistance) override;

    /// Whether this machine is the master, the match has begun, and the soldier is alive. Only then may the AI act.
    bool IsReadyOnMaster() const { return IsMaster() && m_IsReady; }
    /// Called on the master when the soldier can start to act for the first time. Not called again when the pool reuses the soldier.
    virtual void OnReady() {}

    /// Turns the figure to the side that `m_Gunnery` faces.
    void ShowFacing();
    const AI::Target& Target() const { return m_Gunnery.Target(); }

    AI::Gunnery m_Gunnery{*this, 7.5f};    // 7.5 units: the attack distance, unless `SetAttackDistance` changes it

private:
    Routine CoEnterMatch();
    void SwitchPhysicsOff();
    void SyncFlip(bool flipped) { m_Gunnery.SetFacing(flipped); }

    bool m_IsReady = false;
};
}
