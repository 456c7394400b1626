#pragma once

#include "game/battle/display_texts.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/siege/map_generator.h"

#include <array>

class Animator;
class Label;
class WorldLabel;

namespace Korvane {
class HumanoidFollowingCharacterController;
class HumanoidGunnerController;

using GameTexts = decltype(I18N::LanguageScheme::game);

/// The soldiers who follow the master's player. The values are sent, and are indices of tables.
enum class SiegeAllyType : uint8_t { Breacher, Pointman, Rifleman };

/// What differs between the two siege missions. Health and armor are basic values, which `Scaled::TeamToughness` adapts to the match.
struct SiegeDesign {
    struct Toughness {
        float HP, AP;
    };

    ObjectiveTextType Objective;
    std::string GameTexts::* RooftopText;       // notice when the players reach the roof
    std::string GameTexts::* CollectedTitle;    // title above the list of collected loot

    // One value for each difficulty, from `Easy` to `HellsHighway`.
    float PickUpFactors[7];           // multiply what medkits heal and what armor pick-ups repair
    int BossStumbleResistances[7];    // percent

    Toughness Allies[3];         // one for each `SiegeAllyType`
    float PolicemanToughness;    // health and armor of the policemen in the street
    Color OutsideBackgroundColor, InsideBackgroundColor;
};

/// A mission in which the players clear a building floor by floor and kill the boss on the roof. The master chooses each floor from
/// `m_Floors`, and the rooms behind its doors from `m_Rooms`, at random. Only the master's player can use the doors; all other players are
/// teleported to the same place.
class SiegeMission : public GameModeBase {
public:
    using MapBase = MapGenerator::MapBase;
    using MapFloor = MapGenerator::MapFloor;
    using MapRoom = MapGenerator::MapRoom;
    using MapTransition = Interaction::MapTransition;

    // Set by the scene.
    std::vector<MapFloor> m_Floors;
    std::vector<MapRoom> m_Rooms;
    MapFloor m_Rooftop;
    float m_RooftopLeft = 0, m_RooftopRight = 0;    // x positions; on the roof, the camera shows nothing beyond them
    Ref<Label> m_ObjectivesText, m_RemainFloorText, m_ConfiscatedText, m_CollectedText, m_ReinforcementsText, m_ReinforcementsTimeText;
    Ref<WorldLabel> m_AssaultText, m_GetInText;
    Ref<SceneObject> m_BossSpawnPoint;
    Ref<Animator> m_ApproachingVanAnimator;                  // brings the players; they get out at its child "PlayerPosition"
    std::vector<Ref<SceneObject>> m_AllyStationarySpawns;    // spawn points of the policemen in the street
    Ref<MapTransition> m_EntryTransition;                    // the entrance of the building
    Ref<SceneObject> m_CityAmbientSound;                     // active on the roof only

    std::optional<Vec2> GetObjective(Vec2 from) const override;
    PlayerKit DescribePlayer() const override;

    /// Returns the number of floors below the roof.
    int GetFloorLevelToClear() const;
    bool IsFloorCleared() const { return m_FloorCleared; }
    /// Returns null until the players enter the building, and always on machines other than the master.
    const MapFloor* CurrentFloor() const { return m_CurrentFloor; }

protected:
    SiegeMission(Korvane::GameMode mode, const SiegeDesign& design) : GameModeBase(mode), m_Design(design) {}
    void OnAwake() override;
    void OnGameStart() override;

    int CurrentFloorLevel() const { return m_CurrentFloorLevel; }

    virtual void SpawnStreetEnemies() {}
    virtual HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) = 0;
    virtual HumanoidCharacterController& SpawnBoss(Vec2 position, int playerCount) = 0;
    /// Adds one piece of loot to the count of what the players have collected. Returns the message that is shown with the score. Throws if
    /// the mission doesn't ask for this type.
    virtual GotScoreType AddCollected(LootType type) = 0;
    /// Returns the list of what has been collected so far.
    virtual std::string CollectedText() const = 0;

private:
    // siege_mission.cpp: the start of the match, and the texts
    void CheckBuilding() const;
    Routine CoStartGame();
    void UpdateAllTexts();
    void UpdateWorldTexts();
    void UpdateTitleTexts();
    void UpdateRemainFloorText();
    void UpdateCollectedText();

    // siege_building.cpp: the floors and their enemies
    void SetNextFloor(MapTransition& door);
    void GenerateFloor(MapFloor& floor);
    std::vector<MapRoom*> ChooseRooms(size_t count);
    void ConnectTransitions(MapFloor& floor, const std::vector<MapRoom*>& rooms);
    void PopulateSection(MapBase& section);
    void HandleEnemyDead(const Ref<BaseCharacterController>& enemy);
    void SyncFloorStatus(bool cleared);
    void SpawnBossUnit();

    // siege_doors.cpp: the doors
    void CollectDoors();
    void UseDoor(int index);
    void PrepareSectionBehind(const MapTransition& door);
    void EnterBuilding();
    void SyncTransition(int index, Vec2 position);
    void SyncEnterBuilding();
    void SyncStairUp();
    void SyncEnterRooftop();
    void BeginNextFloor();
    void UpdateDecorations() const;

    // siege_loot.cpp: the loot
    void CreateLoots(const MapBase& section);
    void ClearLoots();
    void SyncTakeLoot(LootType type);
    void Heal(float amount) const;
    void GiveArmor(float amount) const;

    // siege_squad.cpp: the allies
    struct Ally {
        Ref<HumanoidFollowingCharacterController> Soldier;    // null while dead, and always on machines other than the master
        int RespawnTime = 0;                                  // seconds until a dead ally respawns
    };
    void SpawnPolicemen();
    void SpawnSquad(Vec2 position);
    void SpawnAlly(SiegeAllyType type, Vec2 position);
    void TeleportSquadToPlayer();
    void SetAllyRespawnTime(uint8_t type);
    Routine CoHandleAllyRespawn();
    void RespawnAllies();
    void UpdateReinforcementsTimeText();

    const SiegeDesign& m_Design;
    int m_CurrentFloorLevel = 0;    // 0 in the street and on the first floor; rises by 1 with each floor and on the roof
    bool m_FloorCleared = false;
    std::array<Ally, 3> m_Allies;    // one for each `SiegeAllyType`

    /// All doors. The order is the same on every machine, because messages contain their indices.
    std::vector<Ref<MapTransition>> m_Transitions;

    // Only used on the master.
    MapFloor* m_CurrentFloor = nullptr;
    MapFloor* m_NextFloor = nullptr;
    int m_RemainEnemies = 0;                                // of the current floor and its rooms, including those who aren't spawned yet
    std::vector<Ref<BaseCharacterController>> m_Enemies;    // only those who are spawned and alive
    std::vector<Ref<Interaction::Loot>> m_Loots;            // not taken yet
};
}
