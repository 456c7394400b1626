// The scenes of the missions in which the players clear a building floor by floor. In the level, the street, the floors, the rooms and the
// roof stand side by side. Only doors connect them.

#include "game/modes/siege/siege.h"
#include "content/scenes/aircraft.h"
#include "content/scenes/ambience.h"
#include "content/scenes/battle.h"
#include "content/scenes/way_sign.h"
#include "content/screens/mode_displays.h"
#include "engine/drawing/drawing.h"
#include "engine/drawing/world_label.h"
#include "game/modes/siege/siege_z.h"

namespace Korvane {
using namespace MapGenerator;

namespace {
/// A part of the level: everything from its "SectionStart" to the next one.
class Section {
public:
    Section(const SceneBuilder& scene, const SceneObject& start) : m_Scene(scene), m_Left(start.Position().x)
    {
        for (const auto& otherStart : scene.All("SectionStart")) {
            const float otherLeft = otherStart->Position().x;
            if (otherLeft > m_Left)
                m_Right = std::min(m_Right, otherLeft);
        }
    }

    std::vector<Ref<SceneObject>> All(const char* name) const
    {
        auto objects = m_Scene.All(name);
        const auto isOutside = [this](const auto& object) {
            const float x = object->Position().x;
            return x < m_Left || x >= m_Right;
        };
        std::erase_if(objects, isOutside);
        return objects;
    }

    template <class T>
    std::vector<Ref<T>> All(const char* name) const
    {
        std::vector<Ref<T>> components;
        for (const auto& object : All(name))
            components.push_back(object->Get<T>());
        return components;
    }

    float Left() const { return m_Left; }
    float Right() const { return m_Right; }

private:
    const SceneBuilder& m_Scene;
    float m_Left;
    float m_Right = 1e6f;    // for the last section: beyond the end of any level
};

void SetSpawnPoints(MapBase& mapPart, const Section& section)
{
    mapPart.EnemySpawnPoints = section.All<SpawnPoint>("SpawnPoint");
    mapPart.LootSpots = section.All<Interaction::LootSpot>("LootSpot");
}

void SetRoom(MapRoom& room, const Section& section)
{
    SetSpawnPoints(room, section);
    const auto door = section.All<MapTransition>("TowerDoor").front();
    door->m_TransitionType = TransitionType::Exit;
    room.FloorTransition = door;
    room.EntryPoint = door->Object();
}

/// Sets what floors and the roof have in common: spawn points, loot, the entrance and the doors to rooms.
void SetFloor(MapFloor& floor, const Section& section)
{
    SetSpawnPoints(floor, section);
    floor.EntryPoint = section.All("EntryPoint").front();
    floor.RoomTransitions = section.All<MapTransition>("TowerDoor");
}

/// Sets the stairs of a floor, and adds the hidden sign that shows the way to them.
void AddStairs(MapFloor& floor, const Section& section)
{
    floor.NextTransition = section.All<MapTransition>("TowerStairs").front();    // each floor has only one staircase
    auto& sign = AddWaySign(floor.NextTransition->Object());
    // The sign is only visible while the middle of the view lies in this section.
    sign.m_MinViewX = section.Left();
    sign.m_MaxViewX = section.Right();
    sign.Object().SetActive(false);
    floor.StairsSign = sign.Object();
}

/// Gives the mode the rooms, the floors and the roof of the tower. Each is a section of the level.
void AddSections(const SceneBuilder& scene, SiegeMission& mode)
{
    for (const auto& start : scene.All("SectionStart")) {
        const Section section(scene, *start);
        const bool isRoom = section.All("EntryPoint").empty();    // only floors and the roof have this point
        const bool isRoof = !isRoom && section.All("TowerStairs").empty();
        if (isRoom) {
            SetRoom(mode.m_Rooms.emplace_back(), section);
        } else if (isRoof) {
            SetFloor(mode.m_Rooftop, section);
            const auto wallAtRightEnd = section.All("UnseenWall").front();
            mode.m_RooftopLeft = section.Left();
            mode.m_RooftopRight = wallAtRightEnd->Position().x;    // `section.Right()` lies beyond the end of the roof
        } else {
            auto& floor = mode.m_Floors.emplace_back();
            SetFloor(floor, section);
            AddStairs(floor, section);
        }
    }
}

/// Adds the van that brings the players. `stateTable` is the name of the table with its animation states.
void AddVan(SceneBuilder& scene, SiegeMission& mode, const char* stateTable)
{
    // The van is added like an aircraft, because an animation moves it, too.
    const auto stopPosition = scene.GetOnly("VanStop")->LocalPosition();
    mode.m_ApproachingVanAnimator = AddAircraft(scene, "ApproachingVan", stopPosition,
                                                {.Drawing = "vehicles/van", .States = stateTable, .EngineSound = "EngineAmbientSound"});
    const Vec2 doorPosition = *Drawing("vehicles/van").Point("door");
    mode.m_ApproachingVanAnimator->Object().AddChild("PlayerPosition").SetLocalPosition(doorPosition);    // the players get out here
}

/// Adds the mode, and everything that the sieges against soldiers and against zombies have in common. `vanStateTable` is the name of the
/// table with the van's animation states.
template <class Mode>
Ref<Mode> AddSiege(SceneBuilder& scene, Battle& battle, const char* vanStateTable)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    battle.AddPool("AllyFollowing", 3);
    for (const char* screen : {"DoorScreen", "CurtainScreen", "WallScreen"})    // these hide the enemies in a room
        battle.AddPool(screen, 8);
    for (const char* loot : {"LootAmmoBox", "LootMedkit", "LootHelmet", "LootVest"})
        battle.AddPool(loot, 2);
    AddSections(scene, *mode);
    AddSiegeNotes(scene, *mode);
    mode->m_PlayerSpawnPoints = {AddHiddenFloor(scene, battle.Width / 2)};    // for the characters of players who are still in the van
    AddVan(scene, *mode, vanStateTable);
    mode->m_AssaultText = scene.GetOnly<WorldLabel>("AssaultSign");
    mode->m_GetInText = scene.GetOnly<WorldLabel>("GetInSign");
    mode->m_AllyStationarySpawns = scene.All("AllyGunPost");
    mode->m_EntryTransition = scene.GetOnly<MapTransition>("TowerEntrance");
    mode->m_BossSpawnPoint = scene.GetOnly("BossPlace");
    mode->m_CityAmbientSound = AddAmbience(scene, "CityAmbientSound");
    return mode;
}

const SceneContent SiegeScene("Siege", [](SceneBuilder& scene) {
    Battle battle(scene, "siege");
    const auto mode = AddSiege<Siege>(scene, battle, "van");
    mode->m_EnemyStationarySpawns = scene.All("EnemyGunPost");
    battle.AddPool("EnemyStationary", 16);
    for (const char* loot : {"LootWeapon", "LootDrugs"})
        battle.AddPool(loot, 4);
});

const SceneContent SiegeZScene("SiegeZ", [](SceneBuilder& scene) {
    Battle battle(scene, "siege_z");
    AddSiege<SiegeZ>(scene, battle, "van_near");
    battle.AddPool("EnemyZombie", 24);
    battle.AddPool("LootBloodSample", 4);
});
}
}
