#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"

class Sprite;

namespace Korvane {
namespace AI {
/// What a guard or a camera does. `Idle`: stands at its post. `Patrol`: walks from point to point. `Detected`: has detected a player.
enum class AIState : int { None = 0, Idle, Patrol, Detected };
}

/// Lets a guard or a security camera notice players. It detects a player who stays in sight for too long, and it hears every loud shot and
/// explosion. This runs on the master. An icon above the guard or camera shows the players whether it has noticed somebody.
class StealthDetector : public NetworkComponent {
public:
    // Set in `content/templates`.
    float m_DetectDistance = 15;                  // units
    float m_DetectTime = 1.5f;                    // seconds for which a player must be in sight, without difficulty and bonuses
    bool m_CanBeNoticedByBothDirection = true;    // false: nearby guards can only wake this detector from the side that it faces
    Ref<Sprite> m_StealthStatusIcon;

    bool m_FacingLeft = true;
    bool m_LooksAway = false;    // true: the detector sees no players, but still hears shots and explosions

    AI::AIState State() const { return m_AIState; }
    void SetAIState(AI::AIState state);
    /// Lets the guard or camera detect the players immediately, even if none is in sight.
    void Detect();
    /// Seconds for which a player has been in sight. They count down again while no player is in sight.
    float TargetVisibleTime() const { return m_TargetVisibleTime; }
    /// Whether the detector has seen a player a moment ago, or has detected one. Known on all machines.
    bool IsAlert() const { return m_Icon != IconType::None; }
    /// Whether the detector has detected a player. Known on all machines.
    bool HasFoundSomebody() const { return m_Icon == IconType::Found; }
    bool Faces(Vec2 place) const { return m_FacingLeft == (place.x < Object().Position().x); }
    /// Forgets all players, because a new life of the guard begins.
    void Reset();

    /// Raised in each frame in which a player is in sight, but not detected yet.
    Event<>& OnTargetVisible() { return m_OnTargetVisible; }
    /// Raised in each frame in which no player is in sight, but one was in sight a moment ago.
    Event<>& OnTargetLost() { return m_OnTargetLost; }
    /// Raised when a player is detected, and in each frame after that.
    Event<>& OnTargetDetected() { return m_OnTargetDetected; }
    Event<AI::AIState>& OnAIStateChanged() { return m_OnAIStateChanged; }

    void WriteState(StateWriter& state) override { state.Write(static_cast<int>(m_Icon)); }
    void ReadState(StateReader& state) override { m_Icon = static_cast<IconType>(state.Read<int>()); }

private:
    enum class IconType : int { None, Look, Found };

    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override;
    void LookForPlayers();
    void HandleNoise();
    bool SeesPlayer() const;
    float GetDetectTime() const;
    void ShowIcon() const;

    AI::AIState m_AIState = AI::AIState::None;
    float m_TargetVisibleTime = 0;
    float m_SecondsToDetect = 0;    // seconds in sight until the detection; calculated when a player comes into sight
    IconType m_Icon = IconType::None;
    Event<> m_OnTargetVisible, m_OnTargetLost, m_OnTargetDetected;
    Event<AI::AIState> m_OnAIStateChanged;
};
}
