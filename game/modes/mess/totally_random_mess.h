#pragma once

#include "game/kinds/modes.h"
#include "game/modes/arena/arena_mode.h"
#include "game/modes/mess/trm_mutation.h"

namespace Korvane {
class AerialVehicleCharacterController;

class AutoHeal;
class SlotMachine;

/// Ten waves. Before each, a slot machine says who comes, and which two rules hold until the next one.
class TotallyRandomMess : public ArenaMode {
public:
    static constexpr int TotalWaves = 10;

    Ref<SlotMachine> m_SlotMachine;    // set by the scene

    TotallyRandomMess() : ArenaMode(GameMode::TotallyRandomMess, {.OnlySpecialUnits = true, .EnemiesLeaveWeapons = false}) {}
    const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const override { return GetEligibleUnits(phase).back(); }

    bool HasRule(TRMMutation rule) const { return rule == m_RuleMutation1 || rule == m_RuleMutation2; }
    /// For a player who is alone, or for friends.
    static std::pair<TRMMutation, TRMMutation> DrawRules(bool isMultiplayer);

private:
    // totally_random_mess.cpp: the waves
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoFight() override;
    Routine CoPlayWave(int wave, int enemy);
    void HandleNewcomerDead(bool) override { ArenaMode::HandleNewcomerDead(false); }    // here waves pay
    void SyncRules(uint8_t enemyMutation, uint8_t ruleMutation1, uint8_t ruleMutation2);
    Routine CoRunSlotMachine();
    static std::string_view GetEnemyUnit(TRMMutation enemy);

    // mess_rules.cpp: what the rules do
    void OnDisable() override;
    void ApplyRulesToPlayer();
    void EndMegaHeal();
    void ApplyRulesToWeapon(Weapon::WeaponBase& weapon);
    void StartSupport();
    void StopSupport();
    Routine CoCloseAirSupport();
    Routine CoSpawnRainingRockets();
    AerialVehicleCharacterController& SpawnAllyLightGunship();
    void OnNewcomer(HumanoidCharacterController& enemy) override;

    TRMMutation m_EnemyMutation = TRMMutation::Unknown, m_RuleMutation1 = TRMMutation::Unknown, m_RuleMutation2 = TRMMutation::Unknown;
    int m_BegunWaves = 0;
    float m_OriginalPlayerMoveSpeed = 0;
    std::vector<std::pair<Ref<Weapon::WeaponBase>, float>> m_OriginalWeaponRanges;    // of those that now shoot less far
    Ref<AutoHeal> m_PlayerMegaHeal;
    RoutineHandle m_CoCloseAirSupport, m_CoRainingRockets;
    Ref<AerialVehicleCharacterController> m_AllyGunship;
};
}
