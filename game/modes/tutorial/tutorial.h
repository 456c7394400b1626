#pragma once

#include "game/kinds/modes.h"
#include "game/modes/tutorial/lesson_mode.h"

namespace Korvane {
/// A new player's first match: one control after another, and a fight at the end.
class Tutorial : public LessonMode<GameModeBase> {
public:
    Tutorial() : LessonMode(GameMode::Tutorial) {}

    static constexpr int NumberToLastCombatEnemies = 20;

    // Set by the scene.
    Ref<SceneObject> m_MovementTrigger, m_EnemySpawnTrigger;    // where he has to get to
    Ref<SceneObject> m_AreaBlock;                               // keeps him near until the last fight
    Ref<SceneObject> m_WeaponArrow;                             // points to the nearest weapon on the ground while it is active

    PlayerKit DescribePlayer() const override;
    std::optional<Vec2> GetObjective(Vec2 from) const override;

private:
    void OnGameStart() override;

    // The lessons, in this order.
    Routine CoTeach();
    Routine CoTeachShooting();
    Routine CoTeachWeapons();
    Routine CoTeachMoving();
    Routine CoTeachGrenades();
    Routine CoTeachHealing();
    Routine CoFightLastCombat();
    Routine CoCountLastCombat();
    /// What he is asked for, and with which controls.
    struct Task {
        std::string Text;
        std::vector<Ref<SceneObject>> Controls{};
        Key StickKey = Key::None;
    };
    /// Ends a moment after he has done it.
    Routine CoTry(Task task, std::string tip, std::function<bool()> isDone, float pause = 2);
    /// The same, where the task depends on his options: he may change them while he reads it.
    Routine CoTryByOptions(Task (*task)(), std::string tip, std::function<bool()> isDone);
    void Reveal(const std::vector<Ref<SceneObject>>& controls);
    void HideUnlearned();
    void CompleteFirstPlay();
    void DropWeaponsAndAmmo();

    /// His death raises one of the counters below.
    Routine CoSpawnEnemy(int spawnIndex, int Tutorial::* killed, float predelayTime, int grenadeChance);
    Routine CoSpawnGrenadeCarrierUntilPlayerPickupGrenade();

    std::vector<Ref<SceneObject>> m_Unlearned;    // controls that he doesn't get yet, whatever his options say
    bool m_PlayerPickupGrenade = false;
    int m_EnemyKilled = 0, m_CarriersKilled = 0, m_LastEnemiesKilled = 0;
};
}
