#pragma once

#include "engine/scene/component.h"

#include <vector>

class Body;

namespace Korvane {
/// An area that teleports AI units to another `AITeleporter`. Only the master's machine teleports them; the other machines follow.
class AITeleporter : public Component {
public:
    Ref<AITeleporter> m_Destination;    // set by the level

private:
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    std::vector<Ref<Body>> m_Arrived;    // units that came out here; they aren't sent back before they have left the area
};
}
