#pragma once

#include <cstdint>

/// The clocks. The frame loop moves them; game code reads them.
namespace Time {
/// Seconds of game time since the start: stands still at scale 0.
double Now();
/// Game seconds of this frame; inside a physics step, those of the step.
float Delta();
/// Real seconds since the start, whatever the scale. Follows the frames under `--fast` and in tests.
double RealNow();
float RealDelta();
/// Seconds on the machine's clock, which runs on during a frame. For measuring and for waiting.
double ClockNow();
/// Frames since the start.
uint64_t Frame();

/// How fast game time runs: 0 stops physics and game waits, the interface goes on.
float Scale();
void SetScale(float scale);

/// Length of a physics step in game seconds.
float PhysicsStep();
void SetPhysicsStep(float seconds);

/// The date: seconds since 1970, UTC. Follows the machine's clock unless set.
int64_t UnixSeconds();
void SetUnixSeconds(int64_t seconds);

/// For the frame loop. Steps and game time of one long frame are capped.
void Advance(float realSeconds);
/// For the physics: `Delta` reads as a step while one runs.
void EnterPhysicsStep();
void LeavePhysicsStep();
}
