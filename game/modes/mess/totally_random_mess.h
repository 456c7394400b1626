#pragma once

#include "game/kinds/modes.h"
#include "game/modes/arena/arena_mode.h"
#include "game/modes/mess/trm_mutation.h"

namespace Korvane {
class AerialVehicleCharacterController;
class AutoHeal;
class SlotMachine;

/// The players have to survive ten waves of enemies. Before each wave a slot machine chooses its enemies and two rules, which apply until
/// the next wave.
class TotallyRandomMess : public ArenaMode {
public:
    static constexpr int TotalWaves = 10;

    Ref<SlotMachine> m_SlotMachine;    // set by the scene

    TotallyRandomMess() : ArenaMode(GameMode::TotallyRandomMess, {.OnlySpecialUnits = true, .EnemiesDropWeapons = false}) {}
    const PhaseSpecialUnitDesign* ChooseSpecialUnit(int phase) const override { return GetEligibleUnits(phase).back(); }

    bool HasRule(TRMMutation rule) const { return rule == m_RuleMutation1 || rule == m_RuleMutation2; }
    /// Chooses two different rules at random. Some rules are only chosen in single play.
    static std::pair<TRMMutation, TRMMutation> ChooseRules(bool isMultiplayer);

private:
    // Defined in totally_random_mess.cpp.
    void OnAwake() override;
    void OnGameStart() override;
    Routine CoRunMatch() override;
    void DropAmmo(int wave);
    /// Special units bring no higher reward than ordinary ones.
    void HandleUnitDead(bool) override { ArenaMode::HandleUnitDead(false); }
    void SyncRules(uint8_t enemyMutation, uint8_t ruleMutation1, uint8_t ruleMutation2);
    Routine CoRunSlotMachine();
    static std::string_view GetPoolName(TRMMutation enemy);

    // Defined in mess_rules.cpp.
    void OnDisable() override;
    void ApplyRulesToPlayer();
    float GetTimeScale() const;
    void RestoreWeaponRanges();
    void EndMegaHeal();
    void ShortenRange(Weapon::WeaponBase& weapon);
    void StartAlliedSupport();
    void StopAlliedSupport();
    Routine CoCloseAirSupport();
    Routine CoSpawnRainingRockets();
    AerialVehicleCharacterController& SpawnAllyLightGunship();
    void OnUnitSpawned(HumanoidCharacterController& enemy) override;
    void AddMegaHealToEnemy(HumanoidCharacterController& enemy);

    TRMMutation m_EnemyMutation = TRMMutation::Unknown, m_RuleMutation1 = TRMMutation::Unknown, m_RuleMutation2 = TRMMutation::Unknown;
    int m_BegunWaves = 0;    // including the current one
    float m_OriginalPlayerMoveSpeed = 0;
    std::vector<std::pair<Ref<Weapon::WeaponBase>, float>> m_OriginalWeaponRanges;    // of the weapons that `ShortenRange` has changed
    Ref<AutoHeal> m_PlayerMegaHeal;
    RoutineHandle m_CoCloseAirSupport, m_CoRainingRockets;
    Ref<AerialVehicleCharacterController> m_AllyGunship;
};
}
