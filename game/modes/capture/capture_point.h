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

/// Where a level has a flag, with all that belongs to it. The flag itself is the master's to raise.
class CapturePointCreator : public Component {
public:
    // Set by the level.
    CaptureState m_CaptureState = CaptureState::Neutral;
    CapturePointType m_CapturePointType = CapturePointType::CapturePoint;
    std::vector<Ref<SpawnPoint>> m_SpawnPoints;    // its garrison
    std::vector<Ref<SceneObject>> m_SandbagSpawnPoints;
    std::vector<Ref<ResupplyCabinet>> m_ResupplyCabinets;    // locked until the players hold it

    // Set by the template.
    Ref<Sprite> m_FlagSpriteRenderer;
    Ref<SceneObject> m_AllyMark, m_EnemyMark;    // on the cloth
    Ref<WorldLabel> m_CapturePointText;
};

/// One flag of a battle line. Players take it by standing at it, the one before it first; then it is theirs for good. The
/// master counts and everybody sees.
class CapturePoint : public NetworkComponent {
public:
    static constexpr float FullProgress = 10;    // seconds of one player who is alone

    float m_CaptureDistance = 1;                 // units to the side
    Ref<CapturePoint> m_PreviousCapturePoint;    // set by the mode, on the master; none: the first

    /// What so many of the room's players gain in this time.
    static float GetGain(float seconds, int near, int players) { return seconds * static_cast<float>(near) / static_cast<float>(players); }

    /// On the master: for everybody, it stands at the marker of this number from now on.
    void Initialize(int cpIndex);

    Korvane::CaptureState CaptureState() const { return m_CaptureState; }
    /// On the master.
    void SetCaptureState(Korvane::CaptureState state);
    float CaptureProgress() const { return m_CaptureProgress; }
    const std::vector<Ref<SpawnPoint>>& SpawnPoints() const { return m_Creator->m_SpawnPoints; }
    std::string GetText() const;
    /// On the master, once everybody has been told.
    Event<CapturePoint&>& OnCaptured() { return m_OnCaptured; }

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

private:
    void OnCreate() override;
    void OnFrame() override;
    void InitializeInternal(int cpIndex);
    void SpawnSandbags();
    void HandleCapture();
    void SyncCaptureState(Korvane::CaptureState state);
    void ShowText();

    Ref<CapturePointCreator> m_Creator;    // none: it isn't set up yet
    Korvane::CaptureState m_CaptureState = CaptureState::Neutral;
    CapturePointTextType m_CapturePointTextType = CapturePointTextType::None;
    float m_CaptureProgress = 0;
    std::vector<Ref<class DestroyableObstacle>> m_Sandbags;    // on the master
    Event<CapturePoint&> m_OnCaptured;
};
}
