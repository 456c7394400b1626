#pragma once

#include "game/kinds/equipment.h"
#include "game/player/support_units.h"

namespace Korvane {
class StationaryVehicleCharacterController;

/// A technician's sentry gun. The ability button sets it down at the player's position, and takes it back if the player stands beside it.
/// When it is set down again, it has its former health plus a quarter of the maximum.
class SentryGunAbility : public SupportUnits {
public:
    SentryGunAbility();

    bool SentryDeployed() const { return m_SentryDeployed; }
    /// Takes the sentry gun back from any distance. Missions call it before they move the player to another place.
    void TakeSentryGun();

private:
    void OnCreate() override;
    void OnFrame() override;
    void Use(const PlayerKit& kit) override;
    void OnUnitDead(size_t slot) override;
    void DeploySentryGun();
    void LockSentry(float seconds);
    void CountKills(int kills);
    void HandleRefusal() { m_SentryDeployed = Unit() != nullptr; }

    // These functions run on the master.
    void CreateSentryGunFromMaster(int serializedSentryGunType, float previousHP);
    void TakeSentryGunFromMaster(int sentryGunViewID);
    Routine CoRepair(Ref<BaseCharacterController> sentry, float amount);

    bool m_SentryDeployed = false;      // already true while the master hasn't answered the request
    float m_SentryGunPreviousHP = 0;    // health of the sentry gun that was taken back; 0: the next one starts with full health
};
}
