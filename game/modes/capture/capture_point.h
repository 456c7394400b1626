#pragma once

#include "engine/core/event.h"
#include "engine/room/network_component.h"

#include <vector>

namespace Korvane {
class ResupplyCabinet;
class SpawnPoint;
}
class Sprite;
class WorldLabel;

namespace Korvane {
enum class CaptureState : int32_t { Ally = 0, Neutral, Enemy };
enum class CapturePointType : int32_t { HeadQuarters = 0, CapturePoint, ResupplyPoint };
enum class CapturePointTextType : int32_t { None = 0, CapturePrevious, Capturing };

/// Marks the place of a flag in a level, and holds the objects that belong to it. When the match begins, the master creates the
/// `CapturePoint`, which the players can capture, at this place.
class CapturePointCreator : public Component {
public:
    // Set by the level.
    CaptureState m_CaptureState = CaptureState::Neutral;
    CapturePointType m_CapturePointType = CapturePointType::CapturePoint;
    std::vector<Ref<SpawnPoint>> m_SpawnPoints;    // of the garrison, which may belong to either side
    std::vector<Ref<SceneObject>> m_SandbagSpawnPoints;
    std::vector<Ref<ResupplyCabinet>> m_ResupplyCabinets;    // locked until the players hold the flag

    // Set in `content/templates`.
    Ref<Sprite> m_FlagSpriteRenderer;
    Ref<SceneObject> m_AllyMark, m_EnemyMark;    // emblems on the flag
    Ref<WorldLabel> m_CapturePointText;
};

/// The state of one flag. The players capture it for good by standing near it, but only after the flag before it. The master runs the
/// capture and sends the progress to the other machines.
class CapturePoint : public NetworkComponent {
public:
    static constexpr float FullProgress = 10;    // seconds that a capture takes if all players are near the flag

    float m_CaptureDistance = 1;                 // units; players farther to the left or right don't count
    Ref<CapturePoint> m_PreviousCapturePoint;    // set by the mode, only on the master; null for the first flag

    /// Returns the progress that the players make in this time. `nearbyPlayers` of the `players` in the room stand near the flag.
    static float GetProgressGain(float seconds, int nearbyPlayers, int players)
    {
        return seconds * static_cast<float>(nearbyPlayers) / static_cast<float>(players);
    }

    /// Called by the master: on all machines, connects this component with its visible flag, which has the index `cpIndex` in
    /// `CaptureMode::m_CapturePointCreators`.
    void Initialize(int cpIndex);

    Korvane::CaptureState CaptureState() const { return m_CaptureState; }
    /// Called by the master: changes the side on all machines and raises `OnCaptured`.
    void SetCaptureState(Korvane::CaptureState state);
    float CaptureProgress() const { return m_CaptureProgress; }
    const std::vector<Ref<SpawnPoint>>& SpawnPoints() const { return m_VisibleFlag->m_SpawnPoints; }
    std::string GetText() const;
    /// Raised on the master when the flag has changed sides.
    Event<CapturePoint&>& OnCaptured() { return m_OnCaptured; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnFrame() override;
    void InitializeInternal(int cpIndex);
    void SpawnSandbags();
    int CountNearbyPlayers() const;
    void HandleCapture();
    void SyncCaptureState(Korvane::CaptureState state);
    void UpdateText();

    Ref<CapturePointCreator> m_VisibleFlag;    // null until `InitializeInternal`
    Korvane::CaptureState m_CaptureState = CaptureState::Neutral;
    CapturePointTextType m_CapturePointTextType = CapturePointTextType::None;
    float m_CaptureProgress = 0;
    std::vector<Ref<class DestroyableObstacle>> m_Sandbags;    // only on the master
    Event<CapturePoint&> m_OnCaptured;
};
}
