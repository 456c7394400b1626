#pragma once

#include "game/ai/stealth_detector.h"
#include "game/scenery/interactable.h"

namespace Korvane {
/// A camera. Five seconds after it has detected somebody it raises the alarm, and nothing stops that.
class StealthCCTV : public NetworkComponent {
public:
    Ref<SceneObject> m_ActiveLight;    // set by the template

    Korvane::StealthDetector& StealthDetector() const { return *Get<Korvane::StealthDetector>(); }
    void SetWatching(bool watching);
    Event<>& OnAlarm() { return m_OnAlarm; }

private:
    void OnCreate() override;
    void OnStart() override;
    void SetLight(bool on) { m_ActiveLight->SetActive(on); }

    bool m_IsAlarmTriggered = false;
    Event<> m_OnAlarm;
};

/// Where the master puts one.
class StealthCCTVCreator : public Component {
public:
    bool FacingLeft = true;    // set by the level
    Ref<StealthCCTV> Create() const;
};

namespace Interaction {
/// Turns all of them off for a while, once.
class DisableCCTVsInteraction : public Interactable {
public:
    std::string InteractMessage() const override;

private:
    void OnInteract() override {}    // the mission listens
};
}
}
