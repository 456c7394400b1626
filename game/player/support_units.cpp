#include "game/player/support_units.h"

#include "game/player/player_controller.h"

namespace Korvane {
void SupportUnits::OnCreate()
{
    Receive(m_Calls[0].Created, &SupportUnits::HandleCreated<0>, From::Master);
    Receive(m_Calls[0].Dead, &SupportUnits::HandleDead<0>, From::Master);
    if (m_Calls[1].Created) {
        Receive(m_Calls[1].Created, &SupportUnits::HandleCreated<1>, From::Master);
        Receive(m_Calls[1].Dead, &SupportUnits::HandleDead<1>, From::Master);
    }
}

void SupportUnits::SetUnit(size_t place, BaseCharacterController& unit)
{
    m_Units[place] = unit;
    m_DeathListeners[place] = unit.Health().OnDead().Add(this, [this, place](Health&, int, Weapon::DamageType, float) {
        m_Units[place] = nullptr;
        SendTo(OwnerNumber(), m_Calls[place].Dead);
    });
    SendTo(OwnerNumber(), m_Calls[place].Created, unit.ViewId());
}

void SupportUnits::ForgetUnit(size_t place)
{
    if (const auto unit = std::exchange(m_Units[place], nullptr))
        unit->Health().OnDead().Remove(std::exchange(m_DeathListeners[place], 0));
}

template <size_t Place>
void SupportUnits::HandleCreated(int viewID)
{
    if (const auto identity = NetworkIdentity::Find(viewID))
        m_Units[Place] = identity->Get<BaseCharacterController>();
    else
        Log::Error("Ally Not Found: " + std::to_string(viewID));
}

template <size_t Place>
void SupportUnits::HandleDead()
{
    m_Units[Place] = nullptr;
    OnUnitDead(Place);
}

void SupportUnits::KillAll()
{
    const auto units = m_Units;    // each death forgets one
    for (const auto& unit : units) {
        if (unit && unit->Health().Alive())
            unit->Health().Kill();
    }
}

void PlayerController::CleanupLeftPlayerFeatures(int ownerViewID)
{
    const auto leaver = NetworkIdentity::Find(ownerViewID);
    if (!leaver)
        return;
    leaver->Object().Each<SupportUnits>([](SupportUnits& units) { units.KillAll(); });
    const auto& player = *leaver->Get<PlayerController>();
    for (const Ref<Weapon::WeaponBase> weapon : {player.CurrentWeapon(), player.AltWeapon()}) {
        if (weapon)
            weapon->DestroyImmediate();
    }
}
}
