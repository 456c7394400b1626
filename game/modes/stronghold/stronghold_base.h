#pragma once

#include "engine/room/network_component.h"

class Animator;
namespace Korvane {
class HumanoidStationaryCharacterController;

enum class StrongholdBaseStatus : int { Idle = 0, Engaging, Breached };

/// The HQ of a stronghold, or one of the bases between it and the enemy. A helicopter brings a machine gunner to it. The master updates the
/// status of the base and synchronizes it.
class StrongholdBase : public NetworkComponent {
public:
    // Set by the template.
    Ref<Animator> m_ReinforcementHelo;
    Ref<SceneObject> m_MGGunnerSpawnPoint;

    /// Whether the players have bought the base. False for the HQ.
    bool IsUnlocked() const { return m_Unlocked; }
    StrongholdBaseStatus Status() const { return m_Status; }
    /// Raised on the master when an enemy has passed the base, at most once in a wave.
    Event<StrongholdBase&>& OnBreach() { return m_OnBreach; }

    // Only the master calls these functions.
    void Unlock();
    void ResetStatus() { m_Status = StrongholdBaseStatus::Idle; }
    /// Sends a helicopter with a machine gunner if the base has none.
    void CheckRedeployment();

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnFrame() override;
    void UpdateStatus();
    void SpawnReinforcementHelo() { Start(CoSpawnReinforcementHelo()); }
    Routine CoSpawnReinforcementHelo();

    StrongholdBaseStatus m_Status = StrongholdBaseStatus::Idle;
    bool m_Unlocked = false;
    bool m_MachineGunnerDeployed = false;    // already true while the helicopter brings the gunner
    Event<StrongholdBase&> m_OnBreach;
};
}
