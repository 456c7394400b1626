#pragma once

#include "game/ai/stealth_detector.h"
#include "game/scenery/interactable.h"

namespace Korvane {
/// A security camera. It raises the alarm five seconds after it has detected a player, even if it is turned off meanwhile.
class StealthCCTV : public NetworkComponent {
public:
    Ref<SceneObject> m_ActiveLight;    // visible while the camera is on; set in `content/templates`

    Korvane::StealthDetector& StealthDetector() const { return *Get<Korvane::StealthDetector>(); }
    /// Turns the camera on or off. Its light shows this on all machines. Only for the master.
    void SetWatching(bool watching);
    /// Raised on the master, when the camera raises the alarm.
    Event<>& OnAlarm() { return m_OnAlarm; }

private:
    void OnCreate() override;
    void OnStart() override;
    void SetLight(bool on) { m_ActiveLight->SetActive(on); }

    bool m_IsAlarmTriggered = false;    // the camera has detected a player, so the alarm will follow
    Event<> m_OnAlarm;
};

/// A place where the master's machine creates a security camera.
class StealthCCTVCreator : public Component {
public:
    bool FacingLeft = true;    // set by the level

    /// Creates the camera for all players.
    Ref<StealthCCTV> Create() const;
};

namespace Interaction {
/// A switch that turns off all security cameras for some time. It works only once.
class DisableCCTVsInteraction : public Interactable {
public:
    std::string InteractMessage() const override;

private:
    void OnInteract() override {}    // the mission handles `OnInteracted`
};
}
}
