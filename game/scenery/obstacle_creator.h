#pragma once

#include "engine/scene/component.h"

#include <string>

namespace Korvane {
/// Where a level has an obstacle: the master makes it for everybody, and the marker goes.
class ObstacleCreator : public Component {
public:
    // Set by the level.
    std::string m_ObstacleName;    // of its pool
    float m_NewHealth = 0;         // other points than its own; 0: its own

private:
    void OnStart() override { Start(CoCreate()); }
    Routine CoCreate();
};
}
