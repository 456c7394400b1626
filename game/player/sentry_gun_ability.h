#pragma once

#include "game/kinds/equipment.h"
#include "game/player/support_units.h"

namespace Korvane {
class StationaryVehicleCharacterController;

/// A technician's sentry gun. He sets it down where he stands, and takes it back when he stands beside it; the next time it
/// has the health it had, and a little more.
class SentryGunAbility : public SupportUnits {
public:
    SentryGunAbility();

    bool SentryDeployed() const { return m_SentryDeployed; }
    /// Wherever it stands; also for missions that move the player.
    void TakeSentryGun();

private:
    void OnCreate() override;
    void OnFrame() override;
    void Use(const PlayerKit& kit) override;
    void OnUnitDead(size_t place) override;
    void DeploySentryGun();
    void LockSentry(float seconds);
    void CountKills(int kills);
    void RefuseSentryGun() { m_SentryDeployed = Unit() != nullptr; }

    // On the master.
    void CreateSentryGunFromMaster(int serializedSentryGunType, float previousHP);
    void TakeSentryGunFromMaster(int sentryGunViewID);
    Routine CoRepair(Ref<BaseCharacterController> sentry, float amount);

    bool m_SentryDeployed = false;      // or asked for
    float m_SentryGunPreviousHP = 0;    // 0: the next one is new
};
}
