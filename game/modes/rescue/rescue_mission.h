#pragma once

#include "game/modes/framework/design_records.h"
#include "game/modes/framework/game_mode_base.h"

class Animator;
class Label;

namespace Korvane {
class ColliderTrigger;
class HumanoidFollowingCharacterController;
class MissionZones;

/// What differs between the two rescue missions. Health and armor are basic values, which `Scaled::TeamToughness` adapts to the match.
struct RescueDesign {
    std::span<const GameDifficultyPhase> Phases;    // if a phase has no weapons, its enemies are zombies

    float RiflemanToughness, MachineGunnerToughness, SniperToughness;    // health and armor of the players' squad
    float PilotHealth;

    // One value for each difficulty, from `Easy` to `HellsHighway`.
    int HoldTimes[7];                                                // seconds; the countdown to the landing of the extraction aircraft
    int ReinforcementTimes[7], FinalAssaultReinforcementTimes[7];    // seconds between two reinforcements of the players' squad
    int FinalAssaultCyclesPerSpecialEnemy[7];                        // in the final assault, a special enemy comes once in so many cycles

    float FinalAssaultCycleSeconds;    // time between two groups of enemies in the final assault
    int CyclesPerSpecialEnemy;         // cycles from one special enemy to the next, before the final assault; 0: only when a phase begins
};

/// A mission in which the players find a pilot, bring him to a landing zone and hold out until an aircraft picks them up. The final assault
/// of the enemies begins when the players reach the pilot. AI soldiers, the squad, follow the master's player.
class RescueMission : public GameModeBase {
public:
    // Set by the scene.
    Ref<Label> m_ReinforcementTimerText;
    Ref<Animator> m_ReinforcementHelo, m_ExtractionOsprey;
    Ref<Animator> m_SceneryFirstTakeOffHelo1, m_SceneryFirstTakeOffHelo2, m_SceneryFirstTakeOffHelo3;
    Ref<SceneObject> m_AllyPilotSpawnPoint, m_EscapeOspreyLandingPosition;
    Ref<SceneObject> m_EscapePlayerPosition;    // out of sight; the players wait there during the flight
    Ref<ColliderTrigger> m_SpawnAllyPilotTrigger, m_PilotFollowTrigger, m_CallExtractionHeloTrigger, m_EscapeTrigger;
    std::vector<Ref<ColliderTrigger>> m_NextPhaseTriggers;

    std::optional<Vec2> GetObjective(Vec2 from) const override;
    /// Dead players don't respawn after the take-off, because they are taken along, too.
    bool MayRespawn() const override { return !m_Escaped && GameModeBase::MayRespawn(); }

protected:
    RescueMission(Korvane::GameMode mode, const RescueDesign& design) : GameModeBase(mode), m_Design(design) {}
    void OnAwake() override;
    void OnGameStart() override { Start(CoStartGame()); }

    /// Spawns the enemies that are there from the start.
    virtual void SpawnStationaryUnits() = 0;
    /// Spawns a strong enemy: an armed pickup truck or a giant zombie.
    virtual void SpawnSpecialEnemy(Vec2 position) = 0;

    /// Returns the speed of an enemy: `basicSpeed`, adapted to the difficulty by `Scaled::Speed`. In the final assault, enemies are faster
    /// than `basicSpeed` instead, by the same factor on all difficulties except `Extreme`.
    float GetEnemySpeed(float basicSpeed) const;
    /// Returns the additional health of the next enemy. It is 0 until the extraction aircraft has landed, and then grows by
    /// `step` with each call.
    float NextHealthBonus(float step);

private:
    enum Member { FrontRifleman, RearRifleman, FrontMachineGunner, Sniper, RearMachineGunner, Pilot, MemberCount };

    Routine CoStartGame();
    void SpawnSquad();
    void UpdateTriggerTexts() const;
    /// Prepares the zones that the players have to reach.
    void HandleTriggers();

    // The enemies. Defined in rescue_forces.cpp.
    const GameDifficultyPhase& GetCurrentPhase() const { return m_Design.Phases[m_CurrentPhase]; }
    void SpawnEnemy(Vec2 position);
    Routine CoSpawnEnemies();
    Routine CoSpawnFinalAssaultEnemies();
    /// Called on the master when a player has entered a zone.
    void HandleIncreasePhaseTrigger();

    // The squad, its reinforcements and the supplies. Defined in rescue_squad.cpp.
    float GetToughness(Member member) const;
    void SpawnMember(Member member, Vec2 position);
    /// Returns one of the values, which are for the difficulties from `Easy` to `HellsHighway`.
    static int SecondsForThisDifficulty(const int (&seconds)[7]);
    Routine CoStartReinforcementTimer();
    void SpawnReinforcementHelo(Vec2 position);
    Routine CoSpawnReinforcementHelo(Vec2 position);
    void SpawnReinforcementUnits(Vec2 position);
    void CreateSupplies(Vec2 position, int ammoBoxCount);
    static void SpawnCloseAirSupport();

    // Called on the master when a player has entered a zone.
    void HandlePilotSpawnTrigger();
    // Called on all machines when a player has entered a zone.
    void HandlePilotFollowTrigger();
    void HandleCallExtractionTrigger();
    void HandleEscapeTrigger();

    Routine CoStartExtractionPhase();
    Routine CoEscape();

    const RescueDesign& m_Design;
    Ref<MissionZones> m_Zones;
    Ref<HumanoidFollowingCharacterController> m_Squad[MemberCount];    // null while dead, and always on machines other than the master
    size_t m_CurrentPhase = 0;
    int m_SpawnedEnemyCount = 0, m_MaxEnemySpawnCount = 0;    // ordinary enemies alive now, and their maximum
    int m_EscapeEnhancer = 0;                                 // enemies that got a health bonus so far; the next bonus depends on it
    int m_ReinforcementTime = 0;                              // seconds between two reinforcements of the squad
    int m_CurrentReinforcementTimer = 0;                      // seconds until the squad's next reinforcements
    RoutineHandle m_CoReinforcementTimer, m_CoExtraction;
    bool m_FinalAssault = false;        // the players have reached the pilot
    bool m_EscapeHeloComing = false;    // the extraction aircraft has been called
    bool m_EscapeAvailable = false;     // the extraction aircraft has landed
    bool m_Escaped = false;             // the players are in the extraction aircraft
};
}
