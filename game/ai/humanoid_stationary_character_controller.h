#pragma once

#include "game/ai/humanoid_gunner_controller.h"

namespace Korvane {
/// An AI soldier who crouches and never moves, for example at a machine gun. Hits don't make him stumble. When he dies, he drops his
/// weapon, but no other items.
class HumanoidStationaryCharacterController : public HumanoidGunnerController {
    void OnFrame() override;
    void OnLateFrame() override;
};
}
