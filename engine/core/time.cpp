#include "engine/core/time.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace {
constexpr float MaxDelta = 0.1f;    // seconds; a longer frame moves game time on only by this much, so that nothing jumps

double g_Now = 0, g_RealNow = 0;
float g_Delta = 0, g_RealDelta = 0, g_Scale = 1, g_PhysicsStep = 0.03f;
uint64_t g_Frame = 0;
bool g_IsInPhysicsStep = false;
std::optional<int64_t> g_DateAtStart;    // if a date was set: the Unix seconds at which `RealNow` was 0

int64_t MachineSeconds()
{
    using namespace std::chrono;
    return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}
}

double Time::Now() { return g_Now; }
float Time::Delta() { return g_IsInPhysicsStep ? g_PhysicsStep : g_Delta; }
double Time::RealNow() { return g_RealNow; }
float Time::RealDelta() { return g_RealDelta; }
double Time::ClockNow() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }
uint64_t Time::FrameNumber() { return g_Frame; }
float Time::Scale() { return g_Scale; }
void Time::SetScale(float scale) { g_Scale = std::max(scale, 0.0f); }
float Time::PhysicsStep() { return g_PhysicsStep; }
void Time::SetPhysicsStep(float seconds) { g_PhysicsStep = std::max(seconds, 0.001f); }

int64_t Time::UnixSeconds() { return g_DateAtStart ? *g_DateAtStart + static_cast<int64_t>(g_RealNow) : MachineSeconds(); }

void Time::SetUnixSeconds(int64_t seconds) { g_DateAtStart = seconds - static_cast<int64_t>(g_RealNow); }

void Time::Advance(float realSeconds)
{
    ++g_Frame;
    g_RealDelta = realSeconds;
    g_RealNow += realSeconds;
    g_Delta = std::min(realSeconds, MaxDelta) * g_Scale;
    g_Now += g_Delta;
}

void Time::EnterPhysicsStep() { g_IsInPhysicsStep = true; }
void Time::LeavePhysicsStep() { g_IsInPhysicsStep = false; }
