#include "engine/scene/routine.h"

RoutineRun::RoutineRun(Routine routine) : m_Routine(std::move(routine)), m_Innermost(m_Routine.m_Coroutine)
{
    m_Routine.m_Coroutine.promise().Run = this;
}

/// Called in each phase of a frame: lets the routine go on if its wait is over and ends in this phase.
void RoutineRun::Step(Wait::Phase phase)
{
    if (!IsRunning() || m_IsResuming)    // `m_IsResuming`: the routine's own code is running, and has led to this call
        return;
    if (m_Wait) {    // null before the first `co_await`
        // A wait for the end of the frame can end in the frame in which it began. All other waits last until the next frame or longer.
        const bool isTooEarly = phase == Wait::Phase::Frame && m_WaitStartFrame == Time::FrameNumber();
        if (m_Wait->ResumePhase() != phase || isTooEarly || !TestWait())
            return;
    }
    Resume();
}

/// Whether the wait is over, so that the routine can go on. If the test throws an error, stops the routine and passes the error on.
bool RoutineRun::TestWait()
{
    try {
        return m_Wait->IsOver() && IsRunning();    // `IsOver` calls game code, which may stop this routine
    } catch (...) {
        Stop();
        throw;
    }
}

/// Runs the routine to its next wait or to its end.
void RoutineRun::Resume()
{
    m_Wait = nullptr;
    m_IsResuming = true;
    m_Innermost.resume();    // the routine itself, or the one that it awaits
    m_IsResuming = false;

    auto& outermost = m_Routine.m_Coroutine;
    const bool hasEnded = outermost.done();
    const auto exception = hasEnded ? outermost.promise().Exception : nullptr;
    if (hasEnded || m_IsStopped) {    // the routine may have stopped itself
        outermost.destroy();
        outermost = nullptr;
    }
    if (exception)
        std::rethrow_exception(exception);
}

void RoutineRun::Stop()
{
    m_IsStopped = true;
    if (m_IsResuming || !m_Routine.m_Coroutine)    // a coroutine can't be destroyed while it runs: `Resume` does it later
        return;
    // The destructors of its local variables may ask whether this routine is running, so the handle is cleared first.
    const auto coroutine = m_Routine.m_Coroutine;
    m_Routine.m_Coroutine = nullptr;
    coroutine.destroy();
}

bool RoutineHandle::IsRunning() const { return m_Run && m_Run->IsRunning(); }

void RoutineHandle::Stop()
{
    if (m_Run)
        m_Run->Stop();
}
