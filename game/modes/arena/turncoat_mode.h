#pragma once

#include "game/modes/arena/arena_mode.h"

namespace Korvane {
/// The players have changed sides. They fight in the ranks and with the means of the army that is the enemy elsewhere; their
/// targets are soldiers as tough and as colourful as players are, one for each of them.
class TurncoatMode : public ArenaMode {
public:
    std::vector<Ref<SceneObject>> m_EnemyPlayerSpawns;    // set by the scene, as many as players fit in a room

    // What a player has learned and owns stays at home.
    bool AllowPerkBonuses() const override { return false; }
    bool AllowSkills() const override { return false; }
    bool AllowWeaponUpgrades() const override { return false; }
    bool AllowCharacterUpgrades() const override { return false; }
    bool AllowArmor() const override { return false; }
    Equipment GetCharacterGadget(int) const override { return Equipment::None; }
    Equipment GetGrenade() const override { return Equipment::None; }
    int GetMaxGrenades() const override { return 0; }
    Equipment GetMed() const override { return Equipment::Med_FirstAidKitSmall; }
    float GetExtraMedAmount() const override { return 0; }

    Equipment GetPrimaryWeapon() const override;
    Equipment GetSecondaryWeapon() const override { return GetRole().Secondary; }
    void OnPrimaryWeaponCreated(Weapon::WeaponBase& weapon) override { FitOut(weapon); }
    void OnSecondaryWeaponCreated(Weapon::WeaponBase& weapon) override { FitOut(weapon); }
    float GetPlayerHealth() const override { return GetRole().HP; }
    float GetPlayerArmor() const override { return GetRole().AP; }
    float GetPlayerMaxArmor() const override { return GetRole().AP; }
    float GetPlayerArmorAbsorptionRate() const override { return 0.5f; }
    float GetPlayerMoveSpeed() const override { return GetRole().MoveSpeed; }
    Color GetPlayerColor() const override { return GetRole().Tint; }
    Equipment GetPlayerHeadGear() const override { return GetRole().Hat; }
    Equipment GetPlayerBackGear() const override { return GetRole().Pack; }
    Vec2 GetPlayerRespawnPoint(int playerID) const override;

    float GetHPWithDifficultyFactor(float value) const override;
    float GetAPWithDifficultyFactor(float value) const override { return GetHPWithDifficultyFactor(value); }

protected:
    /// What the player at this machine is in his next life.
    struct Role {
        std::vector<Equipment> Weapons;    // one of these
        Equipment Secondary = Equipment::Weapon_Glock17;
        float HP = 0, AP = 0, MoveSpeed = LeastMoveSpeed;
        Color Tint;
        Equipment Hat = Equipment::None, Pack = Equipment::None;
    };
    static constexpr float LeastMoveSpeed = 0.3f;

    /// The health of an enemy player, which is also his armour, from `Easy` to `HellsHighway`.
    using EnemyPlayerTable = std::array<float, 7>;
    TurncoatMode(Korvane::GameMode mode, const EnemyPlayerTable& enemyPlayerHP, std::vector<Equipment> enemyWeapons)
        : ArenaMode(mode, {.EnemiesLeaveWeapons = false}), m_EnemyPlayerHP(enemyPlayerHP), m_EnemyWeapons(std::move(enemyWeapons))
    {
    }

    virtual Role GetRole() const = 0;
    Role GetSoldierRole(const ArenaPhase& phase) const;
    Role GetSpecialRole(const PhaseSpecialUnitDesign& design, const ArenaPhase& phase) const;

    void OnAwake() override;
    UnitTeam Newcomers() const override { return UnitTeam::Ally; }
    /// On the master; with the last one's death the match is won.
    void SpawnEnemyPlayers();

private:
    void SpawnEnemyPlayer(Vec2 place);
    void HandleEnemyPlayerDead(Health& health, int attackerViewID, Weapon::DamageType damageType, float distance);
    void SyncEnemyPlayerDead();

    const EnemyPlayerTable m_EnemyPlayerHP;
    const std::vector<Equipment> m_EnemyWeapons;
    int m_NumbersToKill = 0;
};
}
