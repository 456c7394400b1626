#pragma once

#include <cstdint>

namespace Korvane {
/// An advantage that the player buys for one match. Profiles store the number.
enum class AbilityType : int32_t {
    ExtraAmmo = 0,
    HeavyResponse = 1,
    BackupPlan = 2,
    TakeCover = 3,
    BarrelsOFun = 4,
    ReactiveArmor = 5,
    Veteran = 6,
    ExplosivePouch = 7,
    MedicalPouch = 8,
    DelayedResponse = 9,
};
}
