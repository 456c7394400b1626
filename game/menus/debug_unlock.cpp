#include "game/menus/debug_unlock.h"

#include "engine/core/time.h"
#include "game/frame/debug_console.h"

namespace Korvane {
void DebugUnlock::OnPointerDown(const Pointer& pointer) { m_LogoPressedTime = Time::RealNow(); }

void DebugUnlock::OnPointerUp(const Pointer& pointer)
{
    constexpr double HoldSeconds = 10;
    if (Time::RealNow() - m_LogoPressedTime >= HoldSeconds)
        DebugConsole::UnlockDebugMode();
}
}
