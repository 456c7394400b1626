#include "engine/scene/routine.h"

RoutineRun::RoutineRun(Routine routine) : m_Routine(std::move(routine)), m_Innermost(m_Routine.m_Coroutine)
{
    m_Routine.m_Coroutine.promise().Run = this;
}

void RoutineRun::Step(Wait::Phase phase)
{
    if (!IsRunning() || m_Resuming)
        return;
    if (m_Wait) {
        // Waiting for the end of this frame costs no frame; every other wait costs at least one.
        const bool tooEarly = phase == Wait::Phase::Frame && m_WaitsSince == Time::Frame();
        if (m_Wait->When() != phase || tooEarly || !IsWaitOver())
            return;
    }
    Resume();
}

bool RoutineRun::IsWaitOver()
{
    try {
        return m_Wait->IsOver() && IsRunning();    // the condition itself may stop the routine
    } catch (...) {
        Stop();
        throw;
    }
}

void RoutineRun::Resume()
{
    m_Wait = nullptr;
    m_Resuming = true;
    m_Innermost.resume();
    m_Resuming = false;

    auto& outermost = m_Routine.m_Coroutine;
    const bool ended = outermost.done();
    const auto raised = ended ? outermost.promise().Raised : nullptr;
    if (ended || m_Stopped) {
        outermost.destroy();
        outermost = nullptr;
    }
    if (raised)
        std::rethrow_exception(raised);
}

void RoutineRun::Stop()
{
    m_Stopped = true;
    if (m_Resuming || !m_Routine.m_Coroutine)
        return;
    const auto coroutine = std::exchange(m_Routine.m_Coroutine, nullptr);
    coroutine.destroy();    // may run destructors that ask whether this routine is running
}

bool RoutineHandle::IsRunning() const { return m_Run && m_Run->IsRunning(); }

void RoutineHandle::Stop()
{
    if (m_Run)
        m_Run->Stop();
}
