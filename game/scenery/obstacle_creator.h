#pragma once

#include "engine/scene/component.h"

#include <string>

namespace Korvane {
/// Marks the place of an obstacle in a level. The master's machine creates the obstacle for all players; then the marker is destroyed.
class ObstacleCreator : public Component {
public:
    // Set by the level.
    std::string m_ObstacleName;    // name of the obstacle's template
    float m_NewHealth = 0;         // hit points; 0: those of the template

private:
    void OnStart() override { Start(CoCreate()); }
    Routine CoCreate();
};
}
