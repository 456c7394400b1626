#pragma once

#include "game/scenery/interactable.h"

namespace Korvane {
/// Where a door leads. Levels keep the number.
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
/// A door that leads somewhere else in the level.
class Transition : public Interactable {
public:
    // Set by the level.
    Ref<SceneObject> m_Destination;
    TransitionType m_TransitionType = TransitionType::Unknown;
    bool m_IsSilent = false;    // an open way, without a door

    std::string InteractMessage() const override;

protected:
    void OnInteract() override;
};

/// One between the sections of a building that a mission puts together: the mission listens, and leads there itself.
class MapTransition : public Transition {
public:
    MapGenerator::MapBase* m_MapBase = nullptr;    // the section behind it

private:
    void OnInteract() override {}
};
}
