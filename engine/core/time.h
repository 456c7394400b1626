#pragma once

#include <cstdint>

/// The clocks of the game. The frame loop moves them on.
namespace Time {
/// Seconds of game time since the program started. Game time stands still while `Scale()` is 0.
double Now();
/// How many seconds game time has moved on in this frame. During a physics step, the length of the step instead.
float Delta();
/// Seconds since the program started, whatever `Scale()` is. This is the sum of the lengths of all frames: with `--fast` and in tests, it
/// isn't the time that has really passed.
double RealNow();
/// How many seconds `RealNow()` has moved on in this frame.
float RealDelta();
/// Seconds on a clock that also runs during a frame, for measurements and timeouts.
double ClockNow();
/// The number of frames since the start.
uint64_t FrameNumber();

/// The speed of game time. 1 is normal. At 0, physics and everything that waits for game time stop; the interface goes on.
float Scale();
void SetScale(float scale);

/// The length of a physics step in seconds of game time.
float PhysicsStep();
void SetPhysicsStep(float seconds);

/// The current date: seconds since 1970, UTC. It comes from the machine, unless `SetUnixSeconds` has set another one.
int64_t UnixSeconds();
void SetUnixSeconds(int64_t seconds);

/// Begins a frame that takes `realSeconds`. If that is more than 0.1 seconds, game time moves on as if it were 0.1. The frame loop calls
/// it.
void Advance(float realSeconds);
/// From here to `LeavePhysicsStep`, `Delta` returns the length of a physics step.
void EnterPhysicsStep();
void LeavePhysicsStep();
}
