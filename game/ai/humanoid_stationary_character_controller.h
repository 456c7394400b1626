#pragma once

#include "game/ai/humanoid_gunner_controller.h"

namespace Korvane {
/// An AI soldier who crouches and never moves, for example at a machine gun. Hits don't make him stumble, and he only drops his weapon.
class HumanoidStationaryCharacterController : public HumanoidGunnerController {
    void OnFrame() override;
    void OnLateFrame() override;
};
}
