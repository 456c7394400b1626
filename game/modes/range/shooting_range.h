#pragma once

#include "game/characters/health.h"
#include "game/kinds/modes.h"
#include "game/modes/framework/game_mode_base.h"

class Button;
class Label;
class ScrollView;

namespace Korvane {
namespace CustomUI {
class HorizontalSelector;
}

enum class TargetType : int { PracticeTarget = 0, Humanoid, Obstacle, Vehicle };

/// The player tries out the chosen loadout on a row of targets and reads the damage of each hit. There are no rewards, and the match only
/// ends when the player leaves it.
class ShootingRange : public GameModeBase {
public:
    ShootingRange() : GameModeBase(GameMode::ShootingRange)
    {
        m_ResupplyCabinetReuseTime = 1;
        m_Sandbox = true;
    }

    static constexpr int TargetCount = 10;

    // Set by the scene.
    Ref<SceneObject> m_TargetSpawnPoint;    // position of the first target; the other targets stand to its right
    Ref<Label> m_PerformanceText;
    Ref<ScrollView> m_DamageHistoryScrollRect;
    std::function<Ref<SceneObject>(const std::string& line)> m_CreateHistoryLine;    // adds a line to the list of hits and returns it
    Ref<Button> m_ResetMeasurementsButton, m_AmmoSupplyButton, m_OpenSetupButton;
    Ref<SceneObject> m_SetupUI, m_TargetContainer, m_EnvironmentContainer;    // the setup panel and its two pages
    Ref<Button> m_SetupExitButton, m_SetTargetButton, m_SetEnvironmentButton;
    struct TargetChoice {
        Ref<Label> NameText;
        Ref<Button> UseButton;
    };
    std::map<TargetType, TargetChoice> m_TargetChoices;
    Ref<CustomUI::HorizontalSelector> m_DifficultySelector;

private:
    void OnGameStart() override;

    void InitTexts();
    void InitDifficultySelector();
    void InitUI();
    void OpenPage(const Ref<SceneObject>& page);
    void UseTargets(TargetType type);
    void SetDifficulty(int index);

    void SpawnTargets();
    void SpawnTarget(int index);
    void DespawnTargets();
    void HandleHit(Health& health, const Weapon::DamageInfo& damageInfo);
    void HandleDead(Health& health, int attackerViewID, Weapon::DamageType damageType, float distance);

    void ResetMeasurements();
    void UpdatePerformanceText() const;
    void AddDamageHistory(const std::string& line);
    void ClearDamageHistory();
    void ResupplyAmmo();

    TargetType m_CurrentTargetType = TargetType::PracticeTarget;
    std::vector<Ref<Health>> m_Targets;    // those that aren't destroyed yet
    float m_AccumulatedDamage = 0;
    std::vector<Ref<SceneObject>> m_DamageHistoryTexts;    // the oldest line comes first
};
}
