#include "game/player/support_units.h"

#include "game/player/player_controller.h"
#include "game/weapons/weapon_base.h"

namespace Korvane {
/// Registers the remote calls with which the master reports the spawn and the death of a unit. Each slot has its own pair of calls.
void SupportUnits::OnCreate()
{
    Receive(m_RemoteCalls[0].Created, &SupportUnits::HandleCreated<0>, From::Master);
    Receive(m_RemoteCalls[0].Dead, &SupportUnits::HandleDead<0>, From::Master);
    const bool hasSecondUnit = m_RemoteCalls[1].Created != nullptr;
    if (hasSecondUnit) {
        Receive(m_RemoteCalls[1].Created, &SupportUnits::HandleCreated<1>, From::Master);
        Receive(m_RemoteCalls[1].Dead, &SupportUnits::HandleDead<1>, From::Master);
    }
}

/// On the master: stores a unit that was spawned, in an empty slot. Reports its spawn, and later its death, to the player's machine.
void SupportUnits::SetUnit(size_t slot, BaseCharacterController& unit)
{
    m_Units[slot] = unit;
    m_DeathListeners[slot] = unit.Health().OnDead().Add(this, [this, slot](Health&, int, Weapon::DamageType, float) {
        m_Units[slot] = nullptr;
        SendTo(OwnerNumber(), m_RemoteCalls[slot].Dead);
    });
    SendTo(OwnerNumber(), m_RemoteCalls[slot].Created, unit.ViewId());
}

/// Empties the slot of a unit that is about to be removed alive, so that this doesn't count as a death. Affects only this machine.
void SupportUnits::ForgetUnit(size_t slot)
{
    const auto unit = m_Units[slot];
    m_Units[slot] = nullptr;
    if (!unit)
        return;
    unit->Health().OnDead().Remove(m_DeathListeners[slot]);
    m_DeathListeners[slot] = 0;    // no listener
}

/// Stores the unit that the master has spawned. Runs on the player's machine. There is a function and a remote call for each slot, because
/// the call contains only the unit's id.
template <size_t Slot>
void SupportUnits::HandleCreated(int viewID)
{
    if (const auto identity = NetworkIdentity::Find(viewID))
        m_Units[Slot] = identity->Get<BaseCharacterController>();
    else
        Log::Error("Ally Not Found: " + std::to_string(viewID));
}

template <size_t Slot>
void SupportUnits::HandleDead()
{
    m_Units[Slot] = nullptr;
    OnUnitDead(Slot);
}

void SupportUnits::KillAll()
{
    const auto units = m_Units;    // a copy, because each death empties a slot
    for (const auto& unit : units) {
        if (unit && unit->Health().Alive())
            unit->Health().Kill();
    }
}

/// On the master: removes the support units and weapons of a player who has left. `ownerViewID`: id of that player's character.
void PlayerController::CleanupLeftPlayerFeatures(int ownerViewID)
{
    const auto leaver = NetworkIdentity::Find(ownerViewID);
    if (!leaver)
        return;
    leaver->Object().Each<SupportUnits>([](SupportUnits& units) { units.KillAll(); });
    const auto& player = *leaver->Get<PlayerController>();
    for (const Ref<Weapon::WeaponBase> weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        const bool isStillHeld = weapon && weapon->Owner() == &leaver->Object();    // the pool may have given it to another player since
        if (isStillHeld)
            weapon->DestroyImmediate();
    }
}
}
