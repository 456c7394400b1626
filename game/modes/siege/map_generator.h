#pragma once

#include "game/scenery/loot.h"
#include "game/scenery/spawn_point.h"
#include "game/scenery/transition.h"

#include <vector>

/// The sections that a building is put together from. They stand side by side in the scene, and only doors join them.
namespace Korvane::MapGenerator {
using Interaction::MapTransition;

struct MapBase {
    Ref<SceneObject> EntryPoint;
    std::vector<Ref<SpawnPoint>> EnemySpawnPoints;
    std::vector<Ref<Interaction::LootSpot>> LootSpots;
    bool Initialized = false;    // who and what waits in there has been created
};

struct MapFloor : MapBase {
    Ref<MapTransition> NextTransition;    // the stairs; the rooftop has none
    std::vector<Ref<MapTransition>> RoomTransitions;
    Ref<SceneObject> WayUp;    // the sign over the stairs, once they are free
};

struct MapRoom : MapBase {
    Ref<MapTransition> FloorTransition;    // back to the door that led in
};
}
