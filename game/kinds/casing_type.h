#pragma once

#include <cstdint>

namespace Korvane {
/// What a weapon ejects. Sent as one byte.
enum class WeaponCasingType : uint8_t {
    Pistol = 0,
    Rifle,
    Shotgun,
    AmmoLinker,
    Grenade,
    M1GarandEmptyClip,
    GrenadeSafetyPin,
    TankShell,
    AutoCannonShell,
    None = 255
};
}
