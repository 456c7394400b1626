// A tower that is taken floor by floor. Street, roof, floors and rooms stand side by side, and only doors join them.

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
/// What the level has from one left wall to the next.
class Section {
public:
    Section(const SceneBuilder& scene, const SceneObject& start) : m_Scene(scene), m_Left(start.LocalPosition().x)
    {
        for (const auto& other : scene.All("SectionStart")) {
            if (const float left = other->LocalPosition().x; left > m_Left)
                m_Right = std::min(m_Right, left);
        }
    }

    std::vector<Ref<SceneObject>> All(const char* name) const
    {
        auto found = m_Scene.All(name);
        std::erase_if(found, [this](const auto& object) {
            const float x = object->LocalPosition().x;
            return x < m_Left || x >= m_Right;
        });
        return found;
    }

    template <class T>
    std::vector<Ref<T>> All(const char* name) const
    {
        std::vector<Ref<T>> found;
        for (const auto& object : All(name))
            found.push_back(object->Get<T>());
        return found;
    }

    float Left() const { return m_Left; }
    float Right() const { return m_Right; }

private:
    const SceneBuilder& m_Scene;
    float m_Left, m_Right = 1e6f;
};

void Fill(MapBase& part, const Section& section)
{
    part.EnemySpawnPoints = section.All<SpawnPoint>("SpawnPoint");
    part.LootSpots = section.All<Interaction::LootSpot>("LootSpot");
}

/// One with stairs is a floor, one with an entry point alone the roof, and one with neither a room.
void AddSections(const SceneBuilder& scene, SiegeMission& mode)
{
    for (const auto& start : scene.All("SectionStart")) {
        const Section section(scene, *start);
        const auto doors = section.All<MapTransition>("TowerDoor");
        const auto entries = section.All("EntryPoint");
        if (entries.empty()) {
            auto& room = mode.m_Rooms.emplace_back();
            Fill(room, section);
            room.FloorTransition = doors.front();
            room.FloorTransition->m_TransitionType = TransitionType::Exit;
            room.EntryPoint = doors.front()->Object();
            continue;
        }
        const auto stairs = section.All<MapTransition>("TowerStairs");
        auto& floor = stairs.empty() ? mode.m_Rooftop : mode.m_Floors.emplace_back();
        Fill(floor, section);
        floor.EntryPoint = entries.front();
        floor.RoomTransitions = doors;
        if (!stairs.empty()) {
            floor.NextTransition = stairs.front();
            auto& way = AddWaySign(floor.NextTransition->Object());
            way.m_Left = section.Left();
            way.m_Right = section.Right();
            way.Object().SetActive(false);
            floor.WayUp = way.Object();
        } else {
            mode.m_RooftopLeft = start->LocalPosition().x;
            mode.m_RooftopRight = section.All("UnseenWall").front()->LocalPosition().x;
        }
    }
}

template <class Mode>
Ref<Mode> AddSiege(SceneBuilder& scene, Battle& battle, const char* vanStates)
{
    const auto mode = battle.Managers.Add<Mode>();
    battle.AddMatch(scene, *mode);
    battle.AddUnits("AllyFollowing", 3);
    for (const char* screen : {"DoorScreen", "CurtainScreen", "WallScreen"})
        battle.AddUnits(screen, 8);
    for (const char* loot : {"LootAmmoBox", "LootMedkit", "LootHelmet", "LootVest"})
        battle.AddUnits(loot, 2);
    AddSections(scene, *mode);
    AddSiegeNotes(scene, *mode);
    mode->m_PlayerSpawnPoints = {AddCabin(scene, battle.Width / 2)};    // they sit in the van

    const auto stop = scene.The("VanStop")->LocalPosition();
    mode->m_ApproachingVanAnimator = AddAircraft(scene, "ApproachingVan", stop, {.Drawing = "vehicles/van", .States = vanStates});
    mode->m_ApproachingVanAnimator->Object().AddChild("PlayerPosition").SetLocalPosition(*Drawing("vehicles/van").Point("door"));
    mode->m_AssaultText = scene.The<WorldLabel>("AssaultSign");
    mode->m_GetInText = scene.The<WorldLabel>("GetInSign");
    mode->m_AllyStationarySpawns = scene.All("AllyGunPost");
    mode->m_EntryTransition = scene.The<MapTransition>("TowerEntrance");
    mode->m_BossSpawnPoint = scene.The("BossPlace");
    mode->m_CityAmbientSound = AddAmbience(scene, "CityAmbientSound");
    return mode;
}

const SceneContent Tower("Siege", [](SceneBuilder& scene) {
    Battle battle(scene, "siege");
    const auto mode = AddSiege<Siege>(scene, battle, "van");
    mode->m_EnemyStationarySpawns = scene.All("EnemyGunPost");
    battle.AddUnits("EnemyStationary", 16);
    for (const char* loot : {"LootWeapon", "LootDrugs"})
        battle.AddUnits(loot, 4);
});

const SceneContent DarkTower("SiegeZ", [](SceneBuilder& scene) {
    Battle battle(scene, "siege_z");
    AddSiege<SiegeZ>(scene, battle, "van_near");
    battle.AddUnits("EnemyZombie", 24);
    battle.AddUnits("LootBloodSample", 4);
});
}
}
