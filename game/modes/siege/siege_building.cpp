#include "engine/core/random.h"
#include "game/ai/humanoid_character_controller.h"
#include "game/battle/display_notices.h"
#include "game/frame/by_difficulty.h"
#include "game/frame/language_manager.h"
#include "game/modes/siege/siege_mission.h"

// How the master puts the next floor together, and who waits there.

namespace Korvane {
namespace {
void Lead(Interaction::MapTransition& door, const Ref<SceneObject>& destination, MapGenerator::MapBase& section)
{
    door.m_Destination = destination;
    door.m_MapBase = &section;
}
}

/// What lies behind the entrance or the stairs. The same layout may come again.
void SiegeMission::SetNextFloor(MapTransition& stairs)
{
    const bool isLast = m_CurrentFloor && m_CurrentFloorLevel + 1 >= GetFloorLevelToClear();
    if (isLast)
        stairs.m_TransitionType = TransitionType::Rooftop;
    m_NextFloor = isLast ? &m_Rooftop : &m_Floors[static_cast<size_t>(Random::Int(0, static_cast<int>(m_Floors.size())))];
    Lead(stairs, m_NextFloor->EntryPoint, *m_NextFloor);
}

void SiegeMission::GenerateFloor(MapFloor& floor)
{
    m_CurrentFloor = &floor;
    m_RemainEnemies = static_cast<int>(floor.EnemySpawnPoints.size());
    ClearLoots();
    FillPart(floor);
    Lead(*m_EntryTransition, floor.EntryPoint, floor);    // who comes late may stand in the street yet
    ConnectTransitions(floor, DrawRooms(floor.RoomTransitions.size()));
    if (floor.NextTransition)
        SetNextFloor(*floor.NextTransition);
    Send("SyncFloorStatus", To::All, false);
}

/// Different ones, in any order.
std::vector<MapGenerator::MapRoom*> SiegeMission::DrawRooms(size_t count)
{
    std::vector<MapRoom*> rooms;
    for (auto& room : m_Rooms)
        rooms.push_back(&room);
    for (size_t i = 0; i < count; ++i)
        std::swap(rooms[i], rooms[static_cast<size_t>(Random::Int(static_cast<int>(i), static_cast<int>(rooms.size())))]);
    rooms.resize(count);
    return rooms;
}

/// Who waits in a room counts from now on, but comes only when its door is opened.
void SiegeMission::ConnectTransitions(MapFloor& floor, const std::vector<MapRoom*>& rooms)
{
    for (size_t i = 0; i < rooms.size(); ++i) {
        auto& room = *rooms[i];
        auto& door = *floor.RoomTransitions[i];
        Lead(door, room.FloorTransition->Object(), room);
        Lead(*room.FloorTransition, door.Object(), floor);
        room.Initialized = false;
        m_RemainEnemies += static_cast<int>(room.EnemySpawnPoints.size());
    }
}

void SiegeMission::FillPart(MapBase& part)
{
    part.Initialized = true;
    for (const auto& point : part.EnemySpawnPoints) {
        auto& enemy = SpawnFloorEnemy(*point);
        m_Enemies.emplace_back(enemy);
        WhenDead(enemy, *this, [this, enemy = Ref<BaseCharacterController>(enemy)] { HandleEnemyDead(enemy); });
    }
    CreateLoots(part);
}

void SiegeMission::HandleEnemyDead(const Ref<BaseCharacterController>& enemy)
{
    Reward(PlainKill);
    std::erase(m_Enemies, enemy);
    if (--m_RemainEnemies <= 0 && m_CurrentFloor->NextTransition)
        Send("SyncFloorStatus", To::All, true);
}

void SiegeMission::SyncFloorStatus(bool cleared)
{
    m_FloorCleared = cleared;
    for (const auto& floor : m_Floors)
        floor.WayUp->SetActive(cleared);    // each is only seen on its own floor
    auto& notices = DisplayNotices::Instance();
    if (cleared)
        notices.ShowETAText(LanguageManager::Data().game.FloorSecured);
    else
        notices.HideETAText();
}

/// With him the tower falls, whoever else is still up there.
void SiegeMission::SpawnBossUnit()
{
    auto& boss = SpawnBoss(m_BossSpawnPoint->Position(), static_cast<float>(Players()));
    boss.SetStumbleResistance(ByDifficulty(m_Design.BossStumbleResistances));
    m_Enemies.emplace_back(boss);
    WhenDead(boss, *this, [this] {
        Reward(PlainKill);
        GameClear();
    });
}
}
