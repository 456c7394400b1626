#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/modes/siege/siege_mission.h"

// How the master assembles the next floor and spawns its enemies.

namespace Korvane {
namespace {
/// Sets where a door leads. `destination` must be an object in `section`.
void SetDestination(Interaction::MapTransition& door, const Ref<SceneObject>& destination, MapGenerator::MapBase& section)
{
    door.m_Destination = destination;
    door.m_MapBase = &section;
}

/// Shows or hides the notice that the floor is cleared.
void ShowClearedNotice(bool visible)
{
    auto& notices = DisplayNotices::Instance();
    if (visible)
        notices.ShowAnnouncement(LanguageManager::Data().game.FloorSecured);
    else
        notices.HideETAText();    // also hides announcements, which are on the same line
}
}

/// Chooses where the entrance or the stairs lead: to a random one of `m_Floors`, which may be the current one again, or to the roof.
void SiegeMission::SetNextFloor(MapTransition& door)
{
    const bool isInBuilding = m_CurrentFloor != nullptr;
    const int visitedFloors = isInBuilding ? m_CurrentFloorLevel + 1 : 0;    // the level of the first floor is 0
    const int floorsBelowRoof = GetFloorLevelToClear();                      // a number of floors, not a level
    if (visitedFloors >= floorsBelowRoof) {
        door.m_TransitionType = TransitionType::Rooftop;
        m_NextFloor = &m_Rooftop;
    } else {
        m_NextFloor = &Random::Pick(m_Floors);
    }
    SetDestination(door, m_NextFloor->EntryPoint, *m_NextFloor);
}

/// Spawns the enemies and the loot of the floor that the players have just entered, and chooses what is behind its doors and stairs.
void SiegeMission::GenerateFloor(MapFloor& floor)
{
    m_CurrentFloor = &floor;
    m_RemainEnemies = static_cast<int>(floor.EnemySpawnPoints.size());
    ClearLoots();
    PopulateSection(floor);
    SetDestination(*m_EntryTransition, floor.EntryPoint, floor);    // players who respawn in the street come back to this floor
    ConnectTransitions(floor, ChooseRooms(floor.RoomTransitions.size()));
    if (floor.NextTransition)    // the roof has no stairs
        SetNextFloor(*floor.NextTransition);
    constexpr bool IsCleared = false;
    Send("SyncFloorStatus", To::All, IsCleared);
}

/// Returns `count` different rooms in random order.
std::vector<MapGenerator::MapRoom*> SiegeMission::ChooseRooms(size_t count)
{
    std::vector<MapRoom*> rooms;
    for (auto& room : m_Rooms)
        rooms.push_back(&room);
    const int roomCount = static_cast<int>(rooms.size());
    for (size_t i = 0; i < count; ++i) {
        const int chosen = Random::Int(static_cast<int>(i), roomCount);    // one of the rooms that aren't chosen yet
        std::swap(rooms[i], rooms[static_cast<size_t>(chosen)]);
    }
    rooms.resize(count);
    return rooms;
}

/// Connects the doors of the floor with these rooms. The enemies of a room are only spawned when the players open its door.
void SiegeMission::ConnectTransitions(MapFloor& floor, const std::vector<MapRoom*>& rooms)
{
    for (size_t i = 0; i < rooms.size(); ++i) {
        auto& room = *rooms[i];
        auto& doorToRoom = *floor.RoomTransitions[i];
        auto& doorToFloor = *room.FloorTransition;
        SetDestination(doorToRoom, doorToFloor.Object(), room);
        SetDestination(doorToFloor, doorToRoom.Object(), floor);
        room.Initialized = false;    // its enemies and its loot must be spawned
        m_RemainEnemies += static_cast<int>(room.EnemySpawnPoints.size());
    }
}

/// Spawns the enemies and the loot of a floor or a room.
void SiegeMission::PopulateSection(MapBase& section)
{
    section.Initialized = true;
    for (const auto& point : section.EnemySpawnPoints) {
        auto& enemy = SpawnFloorEnemy(*point);
        m_Enemies.emplace_back(enemy);
        WhenDead(enemy, *this, [this, enemy = Ref<BaseCharacterController>(enemy)] { HandleEnemyDead(enemy); });
    }
    CreateLoots(section);
}

/// Counts a dead enemy. After the last one of the floor and its rooms, the players may take the stairs.
void SiegeMission::HandleEnemyDead(const Ref<BaseCharacterController>& enemy)
{
    Reward(PlainKill);
    std::erase(m_Enemies, enemy);
    --m_RemainEnemies;    // includes the enemies in rooms that nobody has opened yet
    const bool hasStairs = m_CurrentFloor->NextTransition != nullptr;
    if (m_RemainEnemies > 0 || !hasStairs)
        return;
    constexpr bool IsCleared = true;
    Send("SyncFloorStatus", To::All, IsCleared);
}

/// Runs on all machines: shows whether all enemies of the floor are dead, so that the players may go up.
void SiegeMission::SyncFloorStatus(bool cleared)
{
    m_FloorCleared = cleared;
    for (const auto& floor : m_Floors)
        floor.StairsSign->SetActive(cleared);    // on all floors, because the players only see the sign of their own floor
    ShowClearedNotice(cleared);
}

/// Spawns the boss on the roof. Its death wins the match, even if other enemies are still alive.
void SiegeMission::SpawnBossUnit()
{
    auto& boss = SpawnBoss(m_BossSpawnPoint->Position(), PlayerCount());
    boss.SetStumbleResistance(ByDifficulty(m_Design.BossStumbleResistances));
    m_Enemies.emplace_back(boss);
    WhenDead(boss, *this, [this] {
        Reward(PlainKill);
        GameClear();
    });
}
}
