#pragma once

#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/modes/tutorial/lesson_mode.h"

namespace Korvane {
class StealthEnemySpawnPoint;

/// The tutorial of the stealth missions. It teaches guards, hiding places, takedowns, cameras and the alarm.
class StealthTutorial : public LessonMode<StealthModeBase> {
public:
    StealthTutorial() : LessonMode(GameMode::StealthTutorial) {}

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_LessonPlaces;    // where the lessons about guards, takedowns and cameras begin
    /// The places of the guards. In the lessons, the player has to kill the guards of the first two places.
    std::vector<Ref<StealthEnemySpawnPoint>> m_GuardPosts;

    PlayerKit DescribePlayer() const override;
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnGameStart() override;
    void OnUpdate() override;
    void SpawnGuard(size_t index);

    // The lessons. Each begins when the player reaches its place, even if an earlier one isn't finished.
    Routine CoIntroduce();
    Routine CoTeachGuards();
    Routine CoTeachTakedown();
    Routine CoTeachCameras();
    Routine CoEndAtEscapePoint();

    /// Shows explanations, one after another. Waits for those of earlier calls first. Ends when the player has closed the last one.
    Routine CoExplain(std::vector<std::string> texts);
    /// Shows a task and waits until `isDone` returns true. The task is hidden while an explanation is open.
    Routine CoGiveTask(std::string task, std::function<bool()> isDone);
    void ShowOpenTasks();

    std::vector<bool> m_IsGuardDead;    // one value for each of `m_GuardPosts`
    std::vector<RoutineHandle> m_Lessons;
    int m_RequestedSeries = 0, m_FinishedSeries = 0;    // of explanations
    std::vector<std::string> m_OpenTasks;               // tasks that aren't done yet
};
}
