#pragma once

#include "engine/scene/component.h"

namespace Korvane {
/// The kind of unit that appears at a spawn point. Levels contain the names of these values.
enum class UnitType : int {
    StationaryMG = 0,
    StationaryAT = 1,
    DefaultUnit = 2,
    StationaryFlameThrower = 3,
    StationaryGrenade = 4,
    StationaryDefault = 10000,    // only for sieges, which treat all stationary types alike; other modes raise an error
};

class SpawnPoint : public Component {
public:
    explicit SpawnPoint(Korvane::UnitType type) : m_UnitType(type) {}
    Korvane::UnitType UnitType() const { return m_UnitType; }

private:
    Korvane::UnitType m_UnitType;
};
}
