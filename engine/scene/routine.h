#pragma once

#include "engine/core/async_result.h"
#include "engine/core/time.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

// A routine is a coroutine that a component starts. It can wait without holding up the frame loop.
//
//     Routine Lamp::CoRepair()
//     {
//         co_await Seconds(20);
//         co_await CoFlicker();                        // waits for the end of another routine
//         co_await Until([this] { return m_IsDry; });  // tests the condition once per frame
//     }
//     m_Repair = Start(CoRepair());                    // runs to its first wait before Start returns

class RoutineRun;

/// What a suspended routine waits for.
class Wait {
public:
    /// The parts of a frame in which the frame loop resumes routines.
    enum class Phase : uint8_t { Frame, EndOfFrame };

    virtual ~Wait() = default;
    virtual bool IsOver() = 0;
    /// The part of the frame in which the routine goes on after the wait.
    virtual Phase ResumePhase() const { return Phase::Frame; }
};

/// The return type of coroutines. A component starts the routine with `Start`, or another routine awaits it.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : m_Coroutine(std::exchange(other.m_Coroutine, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept
    {
        std::swap(m_Coroutine, other.m_Coroutine);
        return *this;
    }
    ~Routine()
    {
        if (m_Coroutine)
            m_Coroutine.destroy();
    }

private:
    friend class RoutineRun;
    explicit Routine(Coroutine coroutine) : m_Coroutine(coroutine) {}

    Coroutine m_Coroutine;
};

/// Refers to a started routine. All functions can be called after the routine has ended, and on an empty handle.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    /// Ends the routine where it waits. A routine that stops itself runs on to its next `co_await`. Other routines that it has
    /// started go on.
    void Stop();

private:
    friend class Component;
    friend class World;
    friend struct Routine::promise_type;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : m_Run(std::move(run)) {}

    std::shared_ptr<RoutineRun> m_Run;
};

// What routines can await. They can also await another `Routine`, a `RoutineHandle` and an `AsyncResult`.

/// Waits for a duration in game time, which stands still while the game is paused.
struct Seconds {
    float Duration;
    explicit constexpr Seconds(float duration) : Duration(duration) {}
};
/// Waits for a duration in real time, which goes on while the game is paused.
struct RealSeconds {
    float Duration;
    explicit constexpr RealSeconds(float duration) : Duration(duration) {}
};
struct NextFrame {};
/// Waits until all callbacks of this frame were called. The frame isn't drawn yet then, and objects for which `Destroy` was called in
/// this frame still exist.
struct EndOfFrame {};

/// Waits until the condition is true. It is tested once per frame, for the first time in the next frame.
template <class Condition>
struct Until {
    Condition IsMet;
    explicit Until(Condition condition) : IsMet(std::move(condition)) {}
};

/// A running routine, together with the routines that it awaits. Only the innermost of them is resumed; the others go on when it has ended.
class RoutineRun {
public:
    explicit RoutineRun(Routine routine);

    /// Resumes the routine if its wait is over. Does nothing if this kind of wait ends in another phase of the frame. Throws the exception
    /// that ended the routine, if any.
    void Step(Wait::Phase phase);
    void Stop();
    bool IsRunning() const { return m_Routine.m_Coroutine != nullptr && !m_IsStopped; }

private:
    friend struct Routine::promise_type;
    bool EndsWaitIn(Wait::Phase phase);
    /// Whether the wait is over. If its test throws an error, stops the routine and passes the error on.
    bool IsWaitOver();
    void Resume();

    Routine m_Routine;
    std::coroutine_handle<> m_InnermostCoroutine;
    Wait* m_Wait = nullptr;
    uint64_t m_WaitStartFrame = 0;    // frame number
    bool m_IsResuming = false;        // its code is running right now
    bool m_IsStopped = false;
};

struct Routine::promise_type {
    RoutineRun* Run = nullptr;
    std::coroutine_handle<> Outer;    // the coroutine that awaits this one; null for the outermost
    std::exception_ptr Exception;     // the one that ended this coroutine

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Exception = std::current_exception(); }

    /// At the end of a coroutine: goes on with the one that awaits it.
    struct FinalAwaiter {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Coroutine ended) noexcept
        {
            auto& promise = ended.promise();
            promise.Run->m_InnermostCoroutine = promise.Outer;
            return promise.Outer ? promise.Outer : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    FinalAwaiter final_suspend() noexcept { return {}; }

    /// Awaits another routine, which starts immediately. If it never waits, it also ends immediately.
    struct RoutineAwaiter {
        Routine Awaited;
        RoutineRun* Run;

        bool await_ready() { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<> outer)
        {
            auto& promise = Awaited.m_Coroutine.promise();
            promise.Run = Run;
            promise.Outer = outer;
            Run->m_InnermostCoroutine = Awaited.m_Coroutine;
            return Awaited.m_Coroutine;
        }
        void await_resume()
        {
            if (const auto exception = Awaited.m_Coroutine.promise().Exception)
                std::rethrow_exception(exception);
        }
    };
    RoutineAwaiter await_transform(Routine routine) { return {std::move(routine), Run}; }

    struct NoResult {
        void operator()() const {}
    };
    /// Suspends the coroutine until `isOver` returns true. `co_await` then returns what `getResult` returns.
    template <class IsOverTest, class GetResult = NoResult>
    struct WaitAwaiter final : Wait {
        RoutineRun* Run;
        IsOverTest Test;
        Phase PhaseAfter;
        GetResult Result;

        WaitAwaiter(RoutineRun* run, IsOverTest isOver, Phase phaseAfter = Phase::Frame, GetResult getResult = {})
            : Run(run), Test(std::move(isOver)), PhaseAfter(phaseAfter), Result(std::move(getResult))
        {
        }
        bool IsOver() override { return Test(); }
        Phase ResumePhase() const override { return PhaseAfter; }
        bool await_ready() { return false; }
        void await_suspend(std::coroutine_handle<>)
        {
            Run->m_Wait = this;
            Run->m_WaitStartFrame = Time::FrameNumber();
        }
        auto await_resume() { return Result(); }
    };
    auto await_transform(Seconds wait)
    {
        return WaitAwaiter(Run, [end = Time::Now() + wait.Duration] { return Time::Now() >= end; });
    }
    auto await_transform(RealSeconds wait)
    {
        return WaitAwaiter(Run, [end = Time::RealNow() + wait.Duration] { return Time::RealNow() >= end; });
    }
    auto await_transform(NextFrame)
    {
        return WaitAwaiter(Run, [] { return true; });
    }
    auto await_transform(EndOfFrame)
    {
        return WaitAwaiter(Run, [] { return true; }, Wait::Phase::EndOfFrame);
    }
    template <class Condition>
    auto await_transform(Until<Condition> until)
    {
        return WaitAwaiter(Run, std::move(until.IsMet));
    }
    /// Waits for the end of a started routine.
    auto await_transform(RoutineHandle routine)
    {
        return WaitAwaiter(Run, [routine] { return !routine.IsRunning(); });
    }
    /// Waits for the answer and returns its value.
    template <class T>
    auto await_transform(AsyncResult<T> answer)
    {
        return WaitAwaiter(Run, [answer] { return answer.IsGiven(); }, Wait::Phase::Frame, [answer] { return answer.Value(); });
    }
};
