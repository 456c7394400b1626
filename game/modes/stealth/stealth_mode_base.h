#pragma once

#include "game/modes/framework/game_mode_base.h"

#include <map>

class AudioSource;
class Label;

namespace Korvane {
class HumanoidStealthCharacter;
class StealthCCTV;
class StealthDetector;
struct UnitSpawnData;
namespace Interaction {
class DisableCCTVsInteraction;
class Hidable;
}

/// Whether the alarm has been raised (`Loud`).
enum class StealthStatus : int32_t { Stealth = 0, Loud };

/// Base class of modes in which the players can stay unnoticed. It manages the guards, the security cameras, the hiding places and the
/// alarm, and shows the players whether they are seen.
class StealthModeBase : public GameModeBase {
public:
    /// What the guards and cameras know about the players. `Visible`: a player is in sight, but not detected yet.
    enum class DetectedStatus : int { Hidden, Visible, Detected };

    // Set by the scene.
    Ref<Label> m_VisibilityText, m_DisabledCameraTimeText;
    Ref<SceneObject> m_HidingDestination;    // far below the level; the characters of hidden players stand there
    Ref<SceneObject> m_EscapeTrigger;        // the escape point; missions activate it once the players can escape

    StealthStatus m_StealthStatus = StealthStatus::Stealth;
    int StealthKilled() const { return m_StealthKilled; }    // guards killed before the alarm
    /// Returns the detectors of the living guards and the cameras. Empty on machines other than the master.
    const std::vector<Ref<StealthDetector>>& StealthEnemies() const { return m_StealthEnemies; }

    /// Raises the alarm on all machines, until the match ends. Only the master may call this function.
    void SwitchStealthToLoud();
    bool MayRespawn() const override { return !IsMatchDecided(); }
    Vec2 GetPositionOrHidingPlace(const PlayerController& player) const override;

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

protected:
    using GameModeBase::GameModeBase;
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    /// Whether the result of the match can't change any more. Then players don't respawn, and nobody raises the alarm.
    virtual bool IsMatchDecided() const { return IsGameOver(); }
    /// Called on every machine when the alarm is raised.
    virtual void OnLoud() {}

    /// Returns the description of a guard. `health` and `armor` are basic values, which `Scaled::TeamToughness` adapts to the match.
    static UnitSpawnData DescribeGuard(Vec2 position, Equipment weapon, Equipment hat, float health, float armor = 0);
    /// Spawns a guard on the master. The caller decides what he does, for example with `TakePost`.
    HumanoidStealthCharacter& SpawnStealthEnemy(const UnitSpawnData& unit);
    /// Whether a player has used the switch that turns off the cameras. The cameras may be on again.
    bool IsCameraSwitchUsed() const { return m_DisableCCTVTriggerHandled; }
    /// Returns the chance that a guard is a special one, in percent.
    int GetSpecialGuardChance() const;

private:
    void CreateCameras();
    void PrepareCameraSwitch();
    void PlayAlarmSound();
    void RemoveCameraSwitch() const;
    void CloseHidingPlaces();
    void AddDetector(StealthDetector& detector);
    void RemoveStealthEnemy(Ref<StealthDetector> detector);
    void ShowVisibilityText(DetectedStatus status);
    void HideVisibilityText();
    /// Hides the local player in this hiding place until the player comes out or dies, or the alarm is raised.
    void Hide(Interaction::Hidable& hidable);
    void Unhide();
    void SyncHide(int playerViewID, Vec2 position, bool hidden);
    Ref<Interaction::Hidable> EndHiding();

    void SyncDisableCCTVInteraction();
    Routine CoEnableCCTVsAfter(int seconds);
    void SetCCTVsEnabled(bool enabled) const;

    std::vector<Ref<StealthDetector>> m_StealthEnemies;    // only filled on the master
    std::vector<Ref<StealthCCTV>> m_CCTVs;
    int m_StealthKilled = 0;

    std::optional<DetectedStatus> m_HighestReportedStatus;           // the highest status that a guard or camera has reported in this frame
    DetectedStatus m_SyncDetectedStatus = DetectedStatus::Hidden;    // shown on all machines
    double m_VisibilityTextEnd = 0;                                  // game seconds at which the text disappears

    Ref<Interaction::DisableCCTVsInteraction> m_DisableCCTVsInteraction;
    bool m_DisableCCTVTriggerHandled = false;
    Ref<Interaction::Hidable> m_CurrentHidable;     // where the local player hides; null: nowhere
    std::map<int, Vec2> m_HiddenPlayerPositions;    // the hiding place of each hidden player, by the view id of the character
};
}
