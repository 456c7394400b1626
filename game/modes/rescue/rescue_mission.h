#pragma once

#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"

class Animator;
namespace Korvane {
class ColliderTrigger;
class HumanoidFollowingCharacterController;
}
class Label;
namespace Korvane {
class MissionZones;

/// What differs between two evenings on the same coast.
struct RescueDesign {
    std::span<const GameDifficultyPhase> Phases;    // one without weapons sends the dead
    float RiflemanToughness, MachineGunnerToughness, SniperToughness, PilotHealth;

    // From `Easy` to `HellsHighway`.
    int HoldTimes[7], ReinforcementTimes[7], FinalAssaultReinforcementTimes[7];    // seconds
    int FinalAssaultCycles[7];    // in the final assault, from one special enemy to the next
    float FinalAssaultPause;      // seconds of such a cycle
    int Cycles;                   // before it; 0: none comes
};

/// A squad lands on a coast, finds a pilot, brings him to a mast, and holds out until an aircraft fetches all of them.
class RescueMission : public GameModeBase {
public:
    // Set by the scene.
    Ref<Label> m_ReinforcementTimerText;
    Ref<Animator> m_ReinforcementHelo, m_ExtractionOsprey;
    Ref<Animator> m_SceneryFirstTakeOffHelo1, m_SceneryFirstTakeOffHelo2, m_SceneryFirstTakeOffHelo3;
    Ref<SceneObject> m_AllyPilotSpawnPoint, m_EscapeOspreyLandingPosition, m_EscapePlayerPosition;
    Ref<ColliderTrigger> m_SpawnAllyPilotTrigger, m_PilotFollowTrigger, m_CallExtractionHeloTrigger, m_EscapeTrigger;
    std::vector<Ref<ColliderTrigger>> m_NextPhaseTriggers;

    std::optional<Vec2> GetObjective(Vec2 from) const override;
    /// Whoever has fallen before it takes off is aboard already.
    bool MayRespawn() const override { return !m_Escaped && GameModeBase::MayRespawn(); }

protected:
    RescueMission(Korvane::GameMode mode, const RescueDesign& design) : GameModeBase(mode), m_Design(design) {}
    void OnAwake() override;
    void OnGameStart() override { Start(CoStartGame()); }

    // What comes beside the many: each mission has its own.
    virtual void SpawnStationaryUnits() = 0;
    virtual void SpawnSpecialEnemy(Vec2 position) = 0;

    float GetAssaultSpeed(float speed) const;
    /// What the next enemy has more, once there is a way out.
    float GetEscapeBonus(float step);

private:
    enum Member { FrontRifleman, RearRifleman, FrontMachineGunner, Sniper, RearMachineGunner, Pilot, MemberCount };

    Routine CoStartGame();
    void UpdateTriggerTexts() const;
    void HandleTriggers();

    // rescue_forces.cpp: the enemies
    const GameDifficultyPhase& GetCurrentPhase() const { return m_Design.Phases[m_CurrentPhase]; }
    void SpawnEnemy(Vec2 position);
    Routine CoSpawnEnemies();
    Routine CoSpawnFinalAssaultEnemies();

    // rescue_squad.cpp: friends, and what they bring
    float GetToughness(Member member) const;
    void SpawnMember(Member member, Vec2 position);
    Routine CoStartReinforcementTimer();
    void SpawnReinforcementHelo(Vec2 position);
    Routine CoSpawnReinforcementHelo(Vec2 position);
    void SpawnReinforcementUnits(Vec2 position);
    void CreateSupplies(Vec2 position, int ammoBoxCount);
    static void SpawnCloseAirSupport();

    // The zones.
    void HandlePilotSpawnTrigger();
    void HandlePilotFollowTrigger();
    void HandleIncreasePhaseTrigger();
    void HandleCallExtractionTrigger();
    Routine CoStartExtractionPhase();
    void HandleEscapeTrigger();
    Routine CoEscape();

    const RescueDesign& m_Design;
    Ref<MissionZones> m_Zones;
    Ref<HumanoidFollowingCharacterController> m_Squad[MemberCount];    // the living, on the master
    size_t m_CurrentPhase = 0;
    int m_SpawnedEnemyCount = 0, m_MaxEnemySpawnCount = 0;    // alive; of the many only
    int m_EscapeEnhancer = 0;
    int m_ReinforcementTime = 0, m_CurrentReinforcementTimer = 0;    // seconds
    RoutineHandle m_CoReinforcementTimer, m_CoExtraction;
    bool m_FinalAssault = false;    // the pilot follows
    bool m_EscapeHeloComing = false;
    bool m_EscapeAvailable = false;    // it has landed
    bool m_Escaped = false;
};
}
