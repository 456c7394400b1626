#pragma once

#include "game/modes/framework/game_mode_base.h"

#include <map>

class AudioSource;
namespace Korvane {
class HumanoidStealthCharacter;
}
class Label;

namespace Korvane {
class StealthCCTV;
class StealthDetector;
struct UnitSpawnData;
namespace Interaction {
class DisableCCTVsInteraction;
class Hidable;
}

/// Nobody has noticed the players yet, or everybody has.
enum class StealthStatus : int32_t { Stealth = 0, Loud };

/// A mission that begins unseen. It knows all who could notice the players, tells them whether somebody does, hides them, and
/// raises the alarm.
class StealthModeBase : public GameModeBase {
public:
    enum class DetectedStatus : int { Hidden, Visible, Detected };

    // Set by the scene.
    Ref<Label> m_VisibilityText, m_DisabledCameraTimeText;
    Ref<SceneObject> m_HidingDestination;    // where nobody looks
    Ref<SceneObject> m_EscapeTrigger;        // who gets there is out

    StealthStatus m_StealthStatus = StealthStatus::Stealth;
    int StealthKilled() const { return m_StealthKilled; }    // guards who never raised an alarm
    const std::vector<Ref<StealthDetector>>& StealthEnemies() const { return m_StealthEnemies; }

    /// The alarm. There is no way back.
    void SwitchStealthToLoud();
    Vec2 GetPlaceOf(const PlayerController& player) const override;

    void WriteState(StateWriter& state) override;
    void ReadState(StateReader& state) override;

protected:
    using GameModeBase::GameModeBase;
    void OnAwake() override;
    void OnGameStart() override;
    void OnUpdate() override;
    /// On every machine, with the alarm.
    virtual void OnLoud() {}

    /// On the master: a guard, by his design. The mission says what he does there.
    static UnitSpawnData DescribeGuard(Vec2 place, Equipment weapon, Equipment hat, float health, float armor = 0);
    HumanoidStealthCharacter& SpawnStealthEnemy(const UnitSpawnData& unit);
    bool AreCamerasSwitchedOff() const { return m_DisableCCTVTriggerHandled; }    // once in a mission
    int GetStealthSpecialUnitChance() const;                                      // percent

private:
    void AddDetector(StealthDetector& detector);
    void RemoveStealthEnemy(Ref<StealthDetector> detector);
    void ShowVisibilityText(DetectedStatus status);
    void HideVisibilityText();
    /// The player at this machine, until he leaves the spot.
    void Hide(Interaction::Hidable& hidable);
    void Unhide();
    void SyncHide(int playerViewID, Vec2 position, bool hidden);
    Ref<Interaction::Hidable> EndHiding();

    void SyncDisableCCTVInteraction();
    Routine CoDisableCCTVs(int disableTime);
    void SetCCTVsEnabled(bool enabled) const;

    std::vector<Ref<StealthDetector>> m_StealthEnemies;    // on the master
    std::vector<Ref<StealthCCTV>> m_CCTVs;
    int m_StealthKilled = 0;

    std::optional<DetectedStatus> m_Reported;    // the worst of this frame
    DetectedStatus m_SyncDetectedStatus = DetectedStatus::Hidden;
    double m_VisibilityTextEnd = 0;    // on the game's clock

    Ref<Interaction::DisableCCTVsInteraction> m_DisableCCTVsInteraction;
    bool m_DisableCCTVTriggerHandled = false;
    Ref<Interaction::Hidable> m_CurrentHidable;
    std::map<int, Vec2> m_HiddenPlayerPositions;    // by the ids of their characters
};
}
