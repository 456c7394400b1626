#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"

class Sprite;

namespace Korvane {
namespace AI {
enum class AIState : int { None = 0, Idle, Patrol, Detected };
}

/// The senses of a guard or a camera, on the master: whoever stays too long on the side that it faces is detected, and every
/// loud shot and explosion is heard. A sign above it tells the players.
class StealthDetector : public NetworkComponent {
public:
    // Set by the template.
    float m_DetectDistance = 15;                  // units
    float m_DetectTime = 1.5f;                    // seconds in sight, for an ordinary player
    bool m_CanBeNoticedByBothDirection = true;    // woken also by who stands behind it
    Ref<Sprite> m_StealthStatusIcon;

    bool m_FacingLeft = true;
    bool m_LooksAway = false;    // it hears, but sees nobody

    AI::AIState State() const { return m_AIState; }
    void SetAIState(AI::AIState state);
    void Detect();
    /// Seconds for which it has seen somebody; they go as they came.
    float TargetVisibleTime() const { return m_TargetVisibleTime; }
    /// Its sign shows that it has noticed somebody; every machine knows that.
    bool IsAlert() const { return m_Icon != IconType::None; }
    bool HasFoundSomebody() const { return m_Icon == IconType::Found; }
    bool Faces(Vec2 place) const { return m_FacingLeft == (place.x < Object().Position().x); }
    /// For its next life.
    void Forget();

    // In each frame.
    Event<>& OnTargetVisible() { return m_OnTargetVisible; }
    Event<>& OnTargetLost() { return m_OnTargetLost; }
    Event<>& OnTargetDetected() { return m_OnTargetDetected; }
    Event<AI::AIState>& OnAIStateChanged() { return m_OnAIStateChanged; }

    void WriteState(StateWriter& state) override { state.Write(static_cast<int>(m_Icon)); }
    void ReadState(StateReader& state) override { m_Icon = static_cast<IconType>(state.Read<int>()); }

private:
    enum class IconType : int { None, Look, Found };

    void OnStart() override;
    void OnFrame() override;
    /// The dead and the stunned have no sign.
    void OnDisable() override;
    void Watch();
    void Hear();
    bool SeesAnybody() const;
    float GetDetectTime() const;
    void ShowIcon() const;

    AI::AIState m_AIState = AI::AIState::None;
    float m_TargetVisibleTime = 0;
    float m_SecondsToDetect = 0;    // worked out when somebody comes into sight
    IconType m_Icon = IconType::None;
    Event<> m_OnTargetVisible, m_OnTargetLost, m_OnTargetDetected;
    Event<AI::AIState> m_OnAIStateChanged;
};
}
