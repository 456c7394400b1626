#include "game/scenery/security_cameras.h"

#include "engine/room/network_objects.h"
#include "game/frame/language_manager.h"

namespace Korvane {
namespace {
constexpr float AlarmDelay = 5;    // seconds from the detection until the alarm
}

void StealthCCTV::OnCreate() { Receive("SetLight", &StealthCCTV::SetLight, From::Master); }

/// Lets the camera raise the alarm some time after it has detected a player.
void StealthCCTV::OnStart()
{
    const bool isMirrored = Object().Right().x <= 0;
    StealthDetector().m_FacingLeft = !isMirrored;    // the camera is drawn facing left
    StealthDetector().OnAIStateChanged().Add(this, [this](AI::AIState state) {
        if (state != AI::AIState::Detected || m_IsAlarmTriggered)
            return;
        m_IsAlarmTriggered = true;
        CallLater(AlarmDelay, [this] { m_OnAlarm.Raise(); });
    });
}

void StealthCCTV::SetWatching(bool watching)
{
    StealthDetector().SetEnabled(watching);
    Send("SetLight", To::All, watching);
}

Ref<StealthCCTV> StealthCCTVCreator::Create() const
{
    return NetworkObjects::Create("StealthCCTV", Object().Position(), FacingLeft ? Turn{} : Mirrored).Get<StealthCCTV>();
}

std::string Interaction::DisableCCTVsInteraction::InteractMessage() const { return LanguageManager::Data().game.DisableSecurityCam; }
}
