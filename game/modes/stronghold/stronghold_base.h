#pragma once

#include "engine/room/network_component.h"

class Animator;
namespace Korvane {
class HumanoidStationaryCharacterController;

enum class StrongholdBaseStatus : int { Idle = 0, Engaging, Breached };

/// A base on the way to the HQ, or the HQ itself: how it stands, as everybody sees it, and the gunner whom a helicopter brings
/// to it. The master decides.
class StrongholdBase : public NetworkComponent {
public:
    // Set by the template.
    Ref<Animator> m_ReinforcementHelo;
    Ref<SceneObject> m_MGGunnerSpawnPoint;

    bool IsUnlocked() const { return m_Unlocked; }
    StrongholdBaseStatus Status() const { return m_Status; }
    /// An enemy has passed it. Once a wave, on the master.
    Event<StrongholdBase&>& OnBreach() { return m_OnBreach; }

    // For the master.
    void Unlock();
    void Reset() { m_Status = StrongholdBaseStatus::Idle; }
    /// Another gunner, if there is none.
    void CheckRedeployment();

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnFrame() override;
    void Watch();
    void SpawnReinforcementHelo() { Start(CoSpawnReinforcementHelo()); }
    Routine CoSpawnReinforcementHelo();

    StrongholdBaseStatus m_Status = StrongholdBaseStatus::Idle;
    bool m_Unlocked = false;
    bool m_MachineGunnerDeployed = false;    // or on his way
    Event<StrongholdBase&> m_OnBreach;
};
}
