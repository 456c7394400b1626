#pragma once

#include "engine/scene/component.h"

#include <vector>

class Body;

namespace Korvane {
/// An area that sends computer-controlled units to its partner at once. The master sends; the others see the jump.
class AITeleporter : public Component {
public:
    Ref<AITeleporter> m_Destination;

private:
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;

    std::vector<Ref<Body>> m_Arrived;    // who came out here and hasn't left yet: he isn't sent back
};
}
