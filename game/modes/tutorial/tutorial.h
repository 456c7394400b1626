#pragma once

#include "game/frame/game_settings.h"
#include "game/kinds/modes.h"
#include "game/modes/tutorial/lesson_mode.h"

namespace Korvane {
/// The tutorial of the controls. It ends with a fight.
class Tutorial : public LessonMode<GameModeBase> {
public:
    Tutorial() : LessonMode(GameMode::Tutorial) {}

    static constexpr int LastCombatEnemyCount = 20;

    // Set by the scene.
    Ref<SceneObject> m_MovementTrigger, m_EnemySpawnTrigger;    // where the player has to go in the first two lessons
    Ref<SceneObject> m_AreaBlock;                               // blocks the way until the last combat
    Ref<SceneObject> m_WeaponArrow;                             // while active, points to the nearest weapon on the ground

    PlayerKit DescribePlayer() const override;
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnGameStart() override;

    // The lessons, in this order.
    Routine CoTeach();
    Routine CoTeachShooting();
    bool HasFired() const;
    Routine CoTeachWeapons();
    Routine CoTeachSwappingWeapons();
    Routine CoTeachSprinting();
    Routine CoTeachCrouching();
    Routine CoTeachLeaping();
    Routine CoTeachReloading();
    Routine CoTeachGrenades();
    Routine CoTeachHealing();
    Routine CoFightLastCombat();
    Routine CoShowEnemiesLeft();
    /// The arguments for `LessonPanel::ShowTask`.
    struct Task {
        std::string Text;
        std::vector<Ref<SceneObject>> Controls{};
        Key ShownJoystickKey = Key::None;
    };
    /// Shows a task until `isDone` returns true, and then waits for `pauseSeconds`.
    Routine CoGiveTask(Task task, std::string tip, std::function<bool()> isDone, float pauseSeconds = 2);
    /// Shows a task that depends on the options for the controls, which the player may change before the task is done.
    Routine CoGiveTaskByOptions(Task (*getTaskForOptions)(), std::string tip, std::function<bool()> isDone);
    void UnlockControls(const std::vector<Ref<SceneObject>>& controls);
    void HideLockedControls();
    void RecordCompletion();
    void DropSuppliesForPlayer();

    struct EnemyPlan {
        int Door;             // index of the spawn point behind the door
        int* DeathCounter;    // the enemy's death adds 1 to this member, for example `m_EnemyKilled`
        float SecondsBeforeFirstShot = GameSettings::AIPredelayTimeToAttack * 1.5f;    // for which the player must be in range
        int GrenadeDropChance = 0;    // percent; the chance that the dead enemy leaves a grenade
    };
    Routine CoSpawnEnemy(EnemyPlan plan);
    Routine CoSpawnGrenadeCarrierUntilPlayerPickupGrenade();

    std::vector<Ref<SceneObject>> m_LockedControls;    // hidden until their lesson
    bool m_PlayerPickupGrenade = false;
    int m_EnemyKilled = 0, m_CarriersKilled = 0, m_LastCombatKills = 0;
};
}
