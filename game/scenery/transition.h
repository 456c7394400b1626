#pragma once

#include "game/scenery/interactable.h"

namespace Korvane {
/// The kind of place that a door leads to. Levels contain the names of these values.
enum class TransitionType : uint8_t {
    Unknown = 0,
    Entrance = 100,
    Exit = 101,
    InDoor = 110,
    StairUp = 120,
    StairDown = 121,
    Rooftop = 200
};
}

namespace Korvane::MapGenerator {
struct MapBase;
}

namespace Korvane::Interaction {
/// A door that takes the local player to another place in the level.
class Transition : public Interactable {
public:
    // Set by the level.
    Ref<SceneObject> m_Destination;
    TransitionType m_TransitionType = TransitionType::Unknown;
    bool m_IsSilent = false;    // true: an open passage, without the sound of a door

    std::string InteractMessage() const override;

protected:
    void OnInteract() override;
};

/// A door between two sections of a building that the mission assembles from random parts. The mission handles `OnInteracted` and
/// moves the player itself.
class MapTransition : public Transition {
public:
    MapGenerator::MapBase* m_MapBase = nullptr;    // the section behind the door

private:
    void OnInteract() override {}
};
}
