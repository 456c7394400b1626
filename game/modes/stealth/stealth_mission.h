#pragma once

#include "game/battle/display_texts.h"
#include "game/frame/language_scheme.h"
#include "game/modes/stealth/stealth_mode_base.h"

#include <functional>

namespace Korvane {
class StealthEnemySpawnPoint;

/// Base class of the stealth missions. It spawns the guards. After the alarm, it spawns enemy reinforcements until the match ends. These
/// come from the direction in which the players have to go, and get stronger over time.
class StealthMission : public StealthModeBase {
public:
    using GameTexts = decltype(I18N::LanguageScheme::game);

    std::optional<Vec2> GetObjective(Vec2 from) const override;
    PlayerKit DescribePlayer() const override;

protected:
    MissionFailureType GetFailureOnDeath() const override
    {
        return m_StealthStatus == StealthStatus::Loud ? MissionFailureType::DeadAfterAlarm : MissionFailureType::PlayerDead;
    }

    struct Gear {
        Equipment Hat{}, Back{};
    };
    /// The enemies of a mission. Armor is a basic value, which `Scaled::TeamToughness` adapts to the match.
    struct EnemyDesign {
        Gear SpecialGuard{}, Guard{}, Reinforcement{};
        Equipment TargetHat{};    // only targets wear it, so that players and `GetObjective` recognize them
        float SpecialGuardArmor = 150;
        std::vector<Equipment> ReinforcementWeapons{};    // each reinforcement gets one of these at random
        int MaxReinforcements = 15;                       // alive at the same time
        float ReinforcementArmor = 100;                   // of the reinforcements in the first waves
        float ReinforcementArmorStep = 25;                // added each time the waves get stronger
        /// Given for each guard killed before the alarm, in addition to `PlainKill`. The alarm takes it back.
        Bounty StealthKill{.Cash = 7, .EXP = 14};
    };
    StealthMission(Korvane::GameMode mode, EnemyDesign enemies) : StealthModeBase(mode), m_EnemyDesign(std::move(enemies)) {}

    void OnGameStart() override;
    void OnUpdate() override;
    void OnLoud() override;

    /// Shows the first objective. Does nothing if a later one has been announced while this machine was still loading. `count` is the
    /// number in the text.
    void ShowFirstObjective(ObjectiveTextType objective, int count = 0) const;
    /// Tells the players what to do next. `Notice` is shown for a moment, and then `Objective` until the next announcement.
    struct Announcement {
        std::string GameTexts::* Notice;
        ObjectiveTextType Objective;
    };
    void AnnounceObjective(const Announcement& next);
    /// Lets the players escape, and announces it. Must be called on every machine.
    void EnableEscapeTrigger(const Announcement& next);
    /// Called on the master when a player reaches the escape point.
    virtual void OnEscape() { GameClear(); }
    /// Whether a living player is at `destination`. Always false while that object is inactive.
    static bool IsReached(const SceneObject& destination);
    /// Creates loot at these spots. When a player takes it, all machines receive "SyncTakeLoot". Must only be called on the master.
    void GenerateLoots(const std::vector<Ref<SceneObject>>& spots);
    /// Spawns a guard whom the players have to kill, and who never leaves his position. Calls `onDead` when he dies. Must only be called on
    /// the master.
    HumanoidStealthCharacter& SpawnTarget(Vec2 position, Equipment weapon, std::function<void()> onDead);

    /// Whether the players now go back to the left to escape. Then the enemy reinforcements come from there. `SearchAndDestroy` never sets
    /// it, so it doesn't tell whether the escape point is open.
    bool m_EscapeAvailable = false;

private:
    Routine CoAnnounceObjective(Announcement next);
    void SpawnGuard(StealthEnemySpawnPoint& spawnPoint);
    void RewardGuardKill();
    Routine CoRespawnDeadPatrolGuards();
    bool IsPlayerNear(Vec2 position) const;
    Routine CoSpawnEnemies();
    void SpawnEnemies();
    void SpawnReinforcement(Vec2 position);
    std::vector<Vec2> GetClosestLoudSpawns() const;
    bool IsAhead(Vec2 position, Vec2 other) const;
    bool IsTarget(BaseCharacterController& enemy) const;

    const EnemyDesign m_EnemyDesign;
    bool m_IsFirstObjective = true;    // false once another objective has been announced

    int m_Alive = 0;                 // living enemy reinforcements
    int m_ActiveSpawnerCount = 3;    // reinforcements in each wave
    // Basic values of the enemy reinforcements, which `Scaled::TeamToughness` adapts to the match.
    float m_LoudEnemyHealth = 100, m_LoudEnemyArmor = 0;

    std::vector<Ref<StealthEnemySpawnPoint>> m_DeadPatrolGuardSpawnPoints;    // of patrol guards who haven't respawned yet
};
}
