#pragma once

#include "game/battle/display_texts.h"
#include "game/characters/base_character_controller.h"
#include "game/frame/language_manager.h"
#include "game/modes/framework/game_mode_base.h"
#include "game/modes/siege/map_generator.h"

#include <array>

class Animator;
namespace Korvane {
class HumanoidFollowingCharacterController;
class HumanoidGunnerController;
}
class Label;
class WorldLabel;

namespace Korvane {
using GameTexts = decltype(I18N::LanguageScheme::game);

/// Who comes along.
enum class SiegeAllyType : uint8_t { Breacher, Pointman, Rifleman };

/// What differs between two towers.
struct SiegeDesign {
    struct Toughness {
        float HP, AP;
    };

    ObjectiveTextType Objective;
    std::string GameTexts::*RooftopText, GameTexts::*CollectedTitle;
    float PickUpFactors[7];           // of medicine and armour, from `Easy` to `HellsHighway`
    int BossStumbleResistances[7];    // percent
    Toughness Allies[3];              // by `SiegeAllyType`
    float PolicemanToughness;         // in the street
    Color OutsideBackgroundColor, InsideBackgroundColor;
};

/// A tower is taken floor by floor. Each floor is drawn from a pool of layouts, and behind its doors lie rooms from another
/// pool. Everybody goes where the master's player opens a door; on the roof waits the boss.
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
    float m_RooftopLeft = 0, m_RooftopRight = 0;    // its edges: nothing is to be seen beyond them
    Ref<Label> m_ObjectivesText, m_RemainFloorText, m_ConfiscatedText, m_CollectedText, m_ReinforcementsText, m_ReinforcementsTimeText;
    Ref<WorldLabel> m_AssaultText, m_GetInText;
    Ref<SceneObject> m_BossSpawnPoint;
    Ref<Animator> m_ApproachingVanAnimator;    // the camera follows its first child; they get out at "PlayerPosition"
    std::vector<Ref<SceneObject>> m_AllyStationarySpawns;
    Ref<MapTransition> m_EntryTransition;
    Ref<SceneObject> m_CityAmbientSound;

    std::optional<Vec2> GetObjective(Vec2 from) const override;
    PlayerKit DescribePlayer() const override;

    int GetFloorLevelToClear() const;
    bool FloorCleared() const { return m_FloorCleared; }
    const MapFloor* CurrentFloor() const { return m_CurrentFloor; }    // on the master, from the entrance on

protected:
    SiegeMission(Korvane::GameMode mode, const SiegeDesign& design) : GameModeBase(mode), m_Design(design) {}
    void OnAwake() override;
    void OnGameStart() override;

    int CurrentFloorLevel() const { return m_CurrentFloorLevel; }

    virtual void SpawnStreetEnemies() {}
    virtual HumanoidGunnerController& SpawnFloorEnemy(const SpawnPoint& point) = 0;
    virtual HumanoidCharacterController& SpawnBoss(Vec2 place, float players) = 0;
    /// Counts what the squad wants to have, for all players.
    virtual GotScoreType Collect(LootType type) = 0;
    virtual std::string CollectedText() const = 0;

private:
    // siege_mission.cpp: how it begins, and what is written
    void CheckBuilding() const;
    Routine CoStartGame();
    void UpdateWorldTexts();
    void UpdateTitleTexts();
    void UpdateRemainFloorText();
    void UpdateCollectedText();

    // siege_building.cpp: the master puts the floors together
    void SetNextFloor(MapTransition& stairs);
    void GenerateFloor(MapFloor& floor);
    std::vector<MapRoom*> DrawRooms(size_t count);
    void ConnectTransitions(MapFloor& floor, const std::vector<MapRoom*>& rooms);
    void FillPart(MapBase& part);
    void HandleEnemyDead(const Ref<BaseCharacterController>& enemy);
    void SyncFloorStatus(bool cleared);
    void SpawnBossUnit();

    // siege_doors.cpp: everybody goes through them together
    void CollectTransitions();
    void UseTransition(int number);
    void SyncTransition(int number, Vec2 position);
    void SyncEnterBuilding();
    void SyncStairUp();
    void SyncEnterRooftop();
    void ClimbFloor();
    void ChangeLooks() const;

    // siege_loot.cpp: who takes something, takes it for all
    void CreateLoots(const MapBase& part);
    void ClearLoots();
    void SyncTakeLoot(LootType type);
    void Heal(float amount) const;
    void GiveArmor(float amount) const;

    // siege_squad.cpp: who comes along
    struct Ally {
        Ref<HumanoidFollowingCharacterController> Soldier;    // on the master, while he lives
        int RespawnTime = 0;                                  // seconds
    };
    void SpawnPolicemen();
    void SpawnSquad(Vec2 place);
    void SpawnAlly(SiegeAllyType type, Vec2 position);
    void MoveSquad();
    void SetAllyRespawnTime(uint8_t type);
    Routine CoHandleAllyRespawn();
    void UpdateReinforcementsTimeText();

    const SiegeDesign& m_Design;
    int m_CurrentFloorLevel = 0;    // 0 on the first floor
    bool m_FloorCleared = false;
    std::array<Ally, 3> m_Allies;    // by `SiegeAllyType`

    std::vector<Ref<MapTransition>> m_Transitions;    // a door's place in it is its number for everybody

    // On the master.
    MapFloor* m_CurrentFloor = nullptr;
    MapFloor* m_NextFloor = nullptr;
    int m_RemainEnemies = 0;                                // of this floor and its rooms, also those who still wait behind a door
    std::vector<Ref<BaseCharacterController>> m_Enemies;    // those who are there
    std::vector<Ref<Interaction::Loot>> m_Loots;
};
}
