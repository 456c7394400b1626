#include "engine/scene/routine.h"

RoutineRun::RoutineRun(Routine routine) : m_Routine(std::move(routine)), m_InnermostCoroutine(m_Routine.m_Coroutine)
{
    m_Routine.m_Coroutine.promise().Run = this;
}

/// Called in each phase of a frame: resumes the routine if its wait ends now.
void RoutineRun::Step(Wait::Phase phase)
{
    if (!IsRunning() || m_IsResuming)    // `m_IsResuming`: the routine's own code is running, and has led to this call
        return;
    const bool isWaiting = m_Wait != nullptr;    // false before the first `co_await`
    if (!isWaiting || EndsWaitIn(phase))
        Resume();
}

/// Whether the routine can go on in this phase of the frame. Each kind of wait ends in a certain phase.
bool RoutineRun::EndsWaitIn(Wait::Phase phase)
{
    if (m_Wait->ResumePhase() != phase)
        return false;
    const bool beganInThisFrame = m_WaitStartFrame == Time::FrameNumber();
    const bool endsWithFrame = phase == Wait::Phase::EndOfFrame;
    if (beganInThisFrame && !endsWithFrame)    // all other waits last at least until the next frame
        return false;
    return IsWaitOver();
}

/// Whether the wait is over, so that the routine can go on. If the test throws an error, stops the routine and passes the error on.
bool RoutineRun::IsWaitOver()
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
    m_InnermostCoroutine.resume();    // the routine itself, or another one that it awaits
    m_IsResuming = false;

    auto& coroutine = m_Routine.m_Coroutine;
    const bool hasEnded = coroutine.done();
    const bool hasStoppedItself = m_IsStopped;    // `Stop` can't destroy a coroutine while it runs, so that is done here
    const auto exception = hasEnded ? coroutine.promise().Exception : nullptr;    // copied, because `destroy` deletes the promise
    if (hasEnded || hasStoppedItself) {
        coroutine.destroy();
        coroutine = nullptr;
    }
    if (exception)
        std::rethrow_exception(exception);
}

void RoutineRun::Stop()
{
    m_IsStopped = true;
    if (m_IsResuming || !m_Routine.m_Coroutine)    // a coroutine can't be destroyed while it runs: `Resume` destroys it later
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
