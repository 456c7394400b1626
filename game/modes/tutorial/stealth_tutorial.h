#pragma once

#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/modes/tutorial/lesson_mode.h"

namespace Korvane {
class StealthEnemySpawnPoint;

/// How to stay unseen: guards, hiding places, cameras, and what an alarm means.
class StealthTutorial : public LessonMode<StealthModeBase> {
public:
    StealthTutorial() : LessonMode(GameMode::StealthTutorial) {}

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_LessonPlaces;             // of the guards, the take-down and the cameras
    std::vector<Ref<StealthEnemySpawnPoint>> m_GuardPosts;    // the first two guards are part of their lessons

    PlayerKit DescribePlayer() const override;
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnGameStart() override;
    void OnUpdate() override;
    void SpawnGuard(size_t post);

    // The lessons. Each begins at its place in the level, even if the player hasn't done what an earlier one asks for.
    Routine CoIntroduce();
    Routine CoTeachGuards();
    Routine CoTeachTakedown();
    Routine CoTeachCameras();
    Routine CoFinish();

    /// Shows the texts one after another, after those of earlier calls. Ends when the player has closed the last one.
    Routine CoExplain(std::vector<std::string> texts);
    /// Shows the instruction until it is done, but not while there is an explanation to read.
    Routine CoInstruct(std::string instruction, std::function<bool()> isDone);
    void ShowInstructions();

    std::vector<bool> m_IsDead;    // the guard of each post
    std::vector<RoutineHandle> m_Lessons;
    int m_ExplanationsBegun = 0, m_ExplanationsRead = 0;    // by calls of `CoExplain`
    std::vector<std::string> m_Instructions;                // those that the player hasn't carried out yet
};
}
