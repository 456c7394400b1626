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

    std::vector<Ref<Body>> m_TeleportedHere;    // units that haven't left this area since they were teleported to it
};
}
