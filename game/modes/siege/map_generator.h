#pragma once

#include "game/scenery/loot.h"
#include "game/scenery/spawn_point.h"
#include "game/scenery/transition.h"

#include <vector>

/// The sections that the master assembles into a building. All of them exist in the scene, side by side and without a connection. The
/// master connects the ones that it chooses by setting where their doors lead.
namespace Korvane::MapGenerator {
using Interaction::MapTransition;

/// A section of the building: a floor, a room or the roof.
struct MapBase {
    Ref<SceneObject> EntryPoint;    // where players arrive
    std::vector<Ref<SpawnPoint>> EnemySpawnPoints;
    std::vector<Ref<Interaction::LootSpot>> LootSpots;
    bool Initialized = false;    // whether its enemies and its loot have been spawned
};

struct MapFloor : MapBase {
    Ref<MapTransition> NextTransition;                  // the stairs to the next floor; null on the roof
    std::vector<Ref<MapTransition>> RoomTransitions;    // the doors to its rooms
    Ref<SceneObject> StairsSign;                        // the sign above the stairs; visible once the floor is cleared
};

struct MapRoom : MapBase {
    Ref<MapTransition> FloorTransition;    // the door back to the floor
};
}
