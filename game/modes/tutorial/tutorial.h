#pragma once

#include "game/characters/health.h"
#include "game/modes/framework/game_mode_base.h"


namespace Korvane {
class LessonPanel;

/// A new player's first match: one control after another, and a fight at the end. It is played alone, with what it hands out.
class Tutorial : public GameModeBase {
public:
    using Base = GameModeBase;
    static constexpr int NumberToLastCombatEnemies = 20;

    // Set by the scene.
    Ref<LessonPanel> m_LessonPanel;
    Ref<SceneObject> m_MovementTrigger, m_EnemySpawnTrigger;    // where he has to get to
    Ref<SceneObject> m_AreaBlock;                               // keeps him near until the last fight

    bool AllowPerkBonuses() const override { return false; }
    bool AllowSkills() const override { return false; }
    bool AllowCharacterUpgrades() const override { return false; }
    bool AllowWeaponUpgrades() const override { return false; }
    bool AllowArmor() const override { return false; }
    Equipment GetPrimaryWeapon() const override { return Equipment::Weapon_VZ61; }
    Equipment GetSecondaryWeapon() const override { return Equipment::Weapon_Glock17; }
    int GetStartingGrenades() const override { return 0; }
    void OnPrimaryWeaponCreated(Weapon::WeaponBase&) override {}
    void OnSecondaryWeaponCreated(Weapon::WeaponBase&) override {}
    float GetPlayerHealth() const override { return 100; }
    float GetPlayerArmor() const override { return 0; }
    float GetPlayerMaxArmor() const override { return 100; }

    Korvane::GameMode GameMode() const override { return Korvane::GameMode::Tutorial; }
    int ClearCashReward() const override;
    int ClearEXPReward() const override;
    float KillCashReward() const override { return 0; }
    float KillEXPReward() const override { return 0; }
    int Kills() const override { return 0; }

private:
    void OnAwake() override;
    void OnGameStart() override;
    void HandlePlayerDead(Health& health, int attackerViewID, Weapon::DamageType damageType, float distance);

    // The lessons, in this order.
    Routine CoTeach();
    Routine CoTeachShooting();
    Routine CoTeachWeapons();
    Routine CoTeachMoving();
    Routine CoTeachGrenades();
    Routine CoTeachHealing();
    Routine CoFightLastCombat();
    Routine CoCountLastCombat();
    /// Ends a moment after he has done it.
    Routine CoTry(std::string text, std::string tip, std::function<bool()> isDone, float pause = 2);
    Routine CoWalkTo(Ref<SceneObject> place);
    void RevealFireControls() const;
    void CompleteFirstPlay();
    void DropWeaponsAndAmmo();

    /// His death raises one of the counters below.
    Routine CoSpawnEnemy(int spawnIndex, int Tutorial::*killed, float predelayTime, int grenadeChance);
    Routine CoSpawnGrenadeCarrierUntilPlayerPickupGrenade();

    bool m_ShouldReward = false;    // he has learned all of this for the first time
    bool m_PlayerPickupGrenade = false;
    int m_EnemyKilled = 0, m_CarriersKilled = 0, m_LastEnemiesKilled = 0;
};
}
