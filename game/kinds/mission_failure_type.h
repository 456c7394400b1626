#pragma once

#include <cstdint>

namespace Korvane {
/// Why a match was lost. Sent as one byte.
enum class MissionFailureType : uint8_t {
    AllPlayersDead = 0,
    PilotDead,
    MissionFailed,
    HQDestroyed,
    MasterGaveUp,
    EnemiesEscaped,
    VIPDead,
    PlayerDead,
    DeadAfterAlarm,
    ArmyDead,
    TerminatorsDead,
    OutOfTickets,
    StoodStill
};
}
