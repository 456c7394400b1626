#pragma once

#include "game/battle/display_texts.h"
#include "game/frame/language_scheme.h"
#include "game/modes/stealth/stealth_mode_base.h"

#include <functional>

namespace Korvane {
class StealthEnemySpawnPoint;

/// What the missions into guarded places share: guards who stand or walk, and after the alarm more and stronger soldiers, from
/// beyond the players, until it is over.
class StealthMission : public StealthModeBase {
public:
    using GameTexts = decltype(I18N::LanguageScheme::game);

    /// The nearest thing that is still to be taken, done or killed; then the way out.
    std::optional<Vec2> GetObjective(Vec2 from) const override;
    PlayerKit DescribePlayer() const override;

protected:
    MissionFailureType WhyDead() const override
    {
        return m_StealthStatus == StealthStatus::Loud ? MissionFailureType::DeadAfterAlarm : MissionFailureType::PlayerDead;
    }

    struct Dress {
        Equipment Hat{}, Back{};
    };
    struct Force {
        Dress SpecialGuard{}, Guard{}, Reinforcement{};
        Equipment TargetHat{};    // nobody else wears it: it tells everybody whom they have come for
        float SpecialGuardArmor = 150;
        std::vector<Equipment> LoudEnemyWeapons{};
        int MaxSpawn = 15;
        float LoudEnemyArmor = 100, ArmorStep = 25;
        Bounty UnseenKill{.Cash = 7, .EXP = 14};    // nothing after the alarm
    };
    StealthMission(Korvane::GameMode mode, Force force) : StealthModeBase(mode), m_Force(std::move(force)) {}

    void OnGameStart() override;
    void OnUpdate() override;
    void OnLoud() override;

    /// What they have come for, unless friends were so quick that a slow machine knows already what is next.
    void ShowFirstObjective(ObjectiveTextType objective, int left = 0) const;
    /// What they are to do next: told once, and then it stays above the fight.
    void Announce(std::string GameTexts::* notice, ObjectiveTextType objective);
    /// They have what they came for. On every machine.
    void OpenEscape(std::string GameTexts::* notice, ObjectiveTextType objective);
    /// On the master: somebody has reached the way out.
    virtual void OnEscape() { GameClear(); }
    /// Whether a player who stands has come to this place, while it is open.
    static bool IsReached(const SceneObject& place);
    /// On the master. Taking one calls the mission's "SyncTakeLoot" for all.
    void GenerateLoots(const std::vector<Ref<SceneObject>>& spots);
    /// On the master. Somebody the players have come for: he stays where he is.
    HumanoidStealthCharacter& SpawnTarget(Vec2 place, Equipment weapon, std::function<void()> onDead);

    bool m_EscapeAvailable = false;    // then the players go back to the left, and the reinforcements come from there

private:
    Routine CoAnnounce(std::string GameTexts::* notice, ObjectiveTextType objective);
    void SpawnGuard(StealthEnemySpawnPoint& post);
    void HandleGuardDead();
    Routine CoRespawnDeadPatrolGuards();
    Routine CoSpawnEnemies();
    void SpawnEnemies();
    void SpawnReinforcement(Vec2 place);
    std::vector<Vec2> GetClosestLoudSpawns() const;

    const Force m_Force;
    bool m_IsFirstObjective = true;
    int m_Alive = 0;
    int m_ActiveSpawnerCount = 3;
    float m_LoudEnemyHealth = 100, m_LoudEnemyArmor = 0;
    std::vector<Ref<StealthEnemySpawnPoint>> m_DeadPatrolGuardSpawnPoints;
};
}
