#pragma once

#include "game/kinds/modes.h"
#include "game/modes/stealth/stealth_mode_base.h"
#include "game/modes/tutorial/lesson_mode.h"

namespace Korvane {
class StealthEnemySpawnPoint;

/// How to stay unseen: guards, hiding places, cameras, and what an alarm means.
class StealthTutorial : public LessonMode<StealthModeBase> {
public:
    StealthTutorial() : LessonMode(Korvane::GameMode::StealthTutorial) {}

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_LessonPlaces;             // of the guards, the take-down and the cameras
    std::vector<Ref<StealthEnemySpawnPoint>> m_GuardPosts;    // the first two guards are part of their lessons

    PlayerKit DescribePlayer() const override;
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnGameStart() override;
    void OnUpdate() override;
    void SpawnGuard(size_t post);
    Routine CoTeach();
    Routine CoTeachGuards();
    Routine CoTeachTakedown();
    Routine CoTeachCameras();
    /// Ends when the guard of this post is dead, or when the player has gone past him to the next lesson.
    Routine CoKill(std::string text, size_t post);
    Routine CoFinish();

    std::vector<bool> m_IsDead;    // the guard of each post
    RoutineHandle m_CoTeach;
};
}
