#pragma once

#include "game/ai/humanoid_gunner_controller.h"

namespace Korvane {
/// A crouched gunner who holds his place. Nothing throws him off balance, and he leaves nothing but his weapon.
class HumanoidStationaryCharacterController : public HumanoidGunnerController {
    void OnFrame() override;
    void OnLateFrame() override;
};
}
