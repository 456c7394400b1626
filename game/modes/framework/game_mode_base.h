#pragma once

#include "engine/room/network_component.h"
#include "game/kinds/equipment.h"
#include "game/kinds/game_mode.h"
#include "game/kinds/mission_failure_type.h"

#include <optional>

class HumanoidCharacterController;
class HumanoidFollowingCharacterController;
class HumanoidGunnerController;
class VehicleFollowingCharacterController;

namespace Korvane {
enum class UnitTeam : int;
struct CharacterSpawnData;
struct FollowingCharacterSpawnData;
struct ModeFacts;
struct PerkEquipment;
class PlayerController;
namespace Item {
class ItemBox;
class MasterControlledItemBox;
}
namespace Weapon {
class WeaponBase;
}

/// The rules of the running match. Each mode derives from it: its row in the table of modes says what it pays, it starts
/// its own routine in `OnGameStart` and ends with `GameClear` or `MissionFail`. The master decides, the others follow.
class GameModeBase : public NetworkComponent {
public:
    /// None in the menus.
    static Ref<GameModeBase> Instance() { return s_Instance; }

    // Set by the scene.
    std::vector<Ref<SceneObject>> m_PlayerSpawnPoints;    // one for each player that the scene takes
    bool m_Sandbox = false;                               // a place to try things, where nothing is earned
    bool m_ShouldDecalStay = true;                        // blood stays on the walls

    // What the mode is, and what it pays.
    const ModeFacts& Facts() const { return m_Facts; }
    Korvane::GameMode GameMode() const;
    virtual int Kills() const = 0;
    virtual int ExtraCashReward() const { return 0; }
    virtual int ExtraEXPReward() const { return 0; }

    // The match.
    void StartGame();
    bool IsGameOver() const { return m_GameOver; }
    bool Clear() const { return m_Clear; }
    bool IsSandboxMode() const { return m_Sandbox; }
    /// Won: for everybody, if the master says so.
    void GameClear();
    /// Lost: on this machine. The master tells all players with `Send("MissionFail", To::All, type)`.
    void MissionFail(MissionFailureType type);
    /// Hands over to the settlement, some seconds from now.
    void ShowGameOver(float seconds);
    static std::string GetMissionFailureText(MissionFailureType type);
    /// Where a player who stands there has to get next: unless the mode wants something else, to the nearest enemy. None while
    /// he can only wait.
    virtual std::optional<Vec2> GetObjective(Vec2 from) const;

    virtual Vec2 GetPlayerSpawnPoint(int playerID) const;
    /// Beside a friend who still stands, if there is one.
    virtual Vec2 GetPlayerRespawnPoint(int playerID) const;

    // What counts in this mode.
    virtual bool AllowPerkBonuses() const { return true; }    // perks, privileges and the perk's ability
    virtual bool AllowSkills() const { return true; }
    virtual bool AllowWeaponUpgrades() const { return true; }
    virtual bool AllowCharacterUpgrades() const { return true; }
    virtual bool AllowArmor() const { return true; }

    // What the player at this machine brings: in most modes, what he chose for his perk.
    virtual Equipment GetPrimaryWeapon() const;
    virtual Equipment GetSecondaryWeapon() const;
    virtual Equipment GetCharacterGadget(int place) const;    // 1 to 4
    virtual Equipment GetGrenade() const;
    virtual Equipment GetMed() const;
    virtual Equipment GetPlayerHeadGear() const;
    virtual Equipment GetPlayerBackGear() const;
    virtual Equipment GetPlayerChestGear() const { return Equipment::None; }
    virtual Color GetPlayerColor() const;
    /// How many of his four places hold a gadget of a kind, named by its first level. Each place takes its own level.
    int CountGadgets(Equipment firstLevel) const;

    // His weapons.
    /// Gives him both; a mode that changes them calls it again.
    virtual void SetupWeapons();
    virtual void OnPrimaryWeaponCreated(Weapon::WeaponBase& weapon);
    virtual void OnSecondaryWeaponCreated(Weapon::WeaponBase& weapon);
    static Weapon::WeaponBase& CreateWeapon(Equipment weapon);
    /// Into his hand; what he held is gone.
    static void SwitchWeapon(Weapon::WeaponBase& weapon);
    /// More rounds in reserve for both, for whoever has learned or wears something for it.
    void ApplyAmmoBonus() const;
    /// Adds the weapons that belong to his perk.
    static void ApplyPerkWeapons(std::vector<Equipment>& weapons);

    // His numbers, with all that he has learned, wears and bought.
    virtual float GetPlayerHealth() const;
    virtual float GetPlayerArmor() const;
    virtual float GetPlayerMaxArmor() const;
    virtual float GetPlayerArmorAbsorptionRate() const;
    virtual float GetPlayerMoveSpeed() const;
    virtual float GetPlayerMaxStamina() const;
    virtual float GetPlayerStaminaRecoveryAmount() const;    // a second
    virtual int GetStartingGrenades() const { return GetMaxGrenades(); }
    virtual int GetMaxGrenades() const;
    virtual float GetExtraMedAmount() const;    // of a whole item
    virtual int GetPlayerRespawnTime() const;    // seconds

    // What a value of the design becomes on this match's difficulty. `Special` is for bosses and the like.
    virtual float GetHPWithDifficultyFactor(float value) const;
    virtual float GetSpecialHPWithDifficultyFactor(float value) const;
    virtual float GetAPWithDifficultyFactor(float value) const;
    virtual float GetSpecialAPWithDifficultyFactor(float value) const;
    virtual float GetSpeedWithDifficultyFactor(float value) const;
    virtual float GetVehicleSpeedWithDifficultyFactor(float value) const;
    virtual float GetAttackDistanceWithDifficultyFactor(float value) const;
    virtual float GetPredelayTimeToAttackWithDifficultyFactor(float value) const;
    virtual float GetZombiePredelayTimeToAttackWithDifficultyFactor(float value) const;
    virtual int GetSpawnCountWithDifficultyFactor(int spawnCount) const;    // and by the match's length
    virtual int GetMaxSpawnCountWithDifficultyFactor(int maxSpawn) const;
    virtual float GetRespawnTimeWithDifficultyFactor(float respawnTime) const;
    virtual int GetSpecialUnitSpawnChanceWithDifficultyFactor() const;    // percent

    // What falls from the sky.
    /// So many boxes of ammunition for each player, above himself unless a place is given. Only the master's call counts.
    void CreateAmmoSupplyBox(int supplyCount, Vec2 spawnPos = {});
    /// A box for the player at this machine. The caller fills it.
    static Item::ItemBox& CreateSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    static void CreateSupplyBoxAt(Vec2 spawnPos, int supplyCount);
    /// One that all players share.
    static Item::MasterControlledItemBox& CreateMasterSupplyBox(Vec2 position = GetSupplyAirDropPosition(), float randomOffset = 3);
    static Vec2 GetSupplyAirDropPosition();
    static int GetSupplyCountBasedOnGameLength(int supplyCount);
    float ResupplyCabinetReuseTime() const { return m_ResupplyCabinetReuseTime; }

    // Units.
    static Color GetUnitColor(UnitTeam team);
    /// As the data says, whatever the difficulty, but without gadgets. What he drops is gone.
    static Weapon::WeaponBase& FitOut(HumanoidGunnerController& soldier, const CharacterSpawnData& data, Color color);
    /// A soldier who stays with somebody. He runs as fast as the player at this machine.
    HumanoidFollowingCharacterController& SpawnAllyFollowing(Vec2 position, const FollowingCharacterSpawnData& spawnData) const;
    VehicleFollowingCharacterController& SpawnAllyFollowingVehicle(Vec2 position, const FollowingCharacterSpawnData& spawnData) const;

    // The seasons: what hangs in the scene, and what enemies that spawn meanwhile may leave.
    std::vector<Ref<SceneObject>> m_HalloweenEventMapObjects, m_ChristmasEventMapObjects;
    void ApplyHalloweenEventSoulDrop(HumanoidCharacterController& soldier);
    void ApplyChristmasEventPresentDrop(HumanoidCharacterController& soldier);

protected:
    explicit GameModeBase(Korvane::GameMode mode);
    /// For trials, which have no row of their own.
    explicit GameModeBase(const ModeFacts& facts) : m_Facts(facts) {}

    // A mode's own moments.
    virtual void OnAwake() {}                     // the scene is being made
    virtual Routine CoPrepare() { co_return; }    // everybody is there and armed, but sees nothing yet
    virtual void OnGameStart() {}                 // the match has begun
    virtual void OnUpdate() {}                    // each frame

    /// For the master, once: the match is lost with the player's death, in a room when nobody stands any more. Begins by
    /// itself, unless players return.
    void LoseWithLastPlayer();
    void StageDeath();
    void StageVictory();

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

    int m_StartedPlayerCount = 1;    // in the room when the match was made
    float m_ResupplyCabinetReuseTime = 90;    // seconds

private:
    void ApplyAmmoBonus(Weapon::WeaponBase& weapon) const;    // player_loadout.cpp

    // game_mode_base.cpp
    Routine CoSetUp();
    Routine CoOpen();
    static void SpawnPlayer(Vec2 place);
    void CheckPlayersAlive();
    void DetectGhosting();
    void ApplyGhostingPenalty();
    Routine CoGameClear();
    Routine CoGameOver(float seconds);

    void CreateAmmoSupplyBoxInternal(int supplyCount, Vec2 spawnPos);    // supplies.cpp
    void InitGameEvents();                                               // seasonal_drops.cpp

    // player_stats.cpp
    float GetArmor(float perkBonusPerLevel, float skillBonus) const;

    inline static Ref<GameModeBase> s_Instance;
    const ModeFacts& m_Facts;
    bool m_Started = false, m_GameOver = false, m_Clear = false;
    bool m_AllPlayersReady = false;
    int m_PlayerAlives = 0;    // in a room

    Vec2 m_LastPlayerPosition;
    float m_NoMovementTime = 0;    // seconds
    bool m_GhostWarned = false;
};
}
