#pragma once

#include "engine/core/answer.h"
#include "engine/core/time.h"

#include <coroutine>
#include <exception>
#include <memory>
#include <utility>

// Work that waits: a coroutine owned by a component, resumed once per frame.
//
//     Routine Lamp::CoRepair()
//     {
//         co_await Seconds(20);
//         co_await CoFlicker();                        // another routine, to its end
//         co_await Until([this] { return m_IsDry; });  // tested once per frame
//     }
//     m_Repair = Start(CoRepair());                    // runs to its first wait before Start returns

class RoutineRun;

/// One wait of a running routine; it lives in the coroutine while that is suspended.
class Wait {
public:
    enum class Phase : uint8_t { Frame, EndOfFrame };

    virtual ~Wait() = default;
    virtual bool IsOver() = 0;
    virtual Phase When() const { return Phase::Frame; }
};

/// What a coroutine returns: something to start or to await.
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

/// A started routine. Stopping or asking an ended or empty one is harmless.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    /// Ends it at its wait. One that stops itself runs on to its next wait. A routine that it started goes on.
    void Stop();

private:
    friend class Component;
    friend class World;
    friend struct Routine::promise_type;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : m_Run(std::move(run)) {}

    std::shared_ptr<RoutineRun> m_Run;
};

/// A duration in game time. Holds no elapsed time, so one can serve many routines.
struct Seconds {
    float Duration;
    explicit constexpr Seconds(float duration) : Duration(duration) {}
};
/// A duration in real time, also while the game is paused.
struct RealSeconds {
    float Duration;
    explicit constexpr RealSeconds(float duration) : Duration(duration) {}
};
struct NextFrame {};
/// After drawing, before destroyed things go.
struct EndOfFrame {};

/// Waits until the condition holds, asked once per frame from the next one on.
template <class Condition>
struct Until {
    Condition Holds;
    explicit Until(Condition condition) : Holds(std::move(condition)) {}
};

/// A routine under way: the chain of coroutines that await one another, and the wait of the innermost.
class RoutineRun {
public:
    explicit RoutineRun(Routine routine);

    /// Runs on if its wait of this phase is over. Raises what the routine raised.
    void Step(Wait::Phase phase);
    void Stop();
    bool IsRunning() const { return m_Routine.m_Coroutine != nullptr && !m_Stopped; }

private:
    friend struct Routine::promise_type;
    bool IsWaitOver();
    void Resume();

    Routine m_Routine;
    std::coroutine_handle<> m_Innermost;
    Wait* m_Wait = nullptr;
    uint64_t m_WaitsSince = 0;    // frame
    bool m_Resuming = false;
    bool m_Stopped = false;
};

struct Routine::promise_type {
    RoutineRun* Run = nullptr;
    std::coroutine_handle<> Outer;    // the coroutine that awaits this one
    std::exception_ptr Raised;

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Raised = std::current_exception(); }

    struct Ending {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Coroutine ended) noexcept
        {
            auto& promise = ended.promise();
            promise.Run->m_Innermost = promise.Outer;
            return promise.Outer ? promise.Outer : std::noop_coroutine();
        }
        void await_resume() noexcept {}
    };
    Ending final_suspend() noexcept { return {}; }

    /// Awaits another routine: it runs at once, and costs no frame if it doesn't wait.
    struct Inner {
        Routine Awaited;
        RoutineRun* Run;

        bool await_ready() { return false; }
        std::coroutine_handle<> await_suspend(std::coroutine_handle<> outer)
        {
            auto& promise = Awaited.m_Coroutine.promise();
            promise.Run = Run;
            promise.Outer = outer;
            Run->m_Innermost = Awaited.m_Coroutine;
            return Awaited.m_Coroutine;
        }
        void await_resume()
        {
            if (const auto raised = Awaited.m_Coroutine.promise().Raised)
                std::rethrow_exception(raised);
        }
    };
    Inner await_transform(Routine routine) { return {std::move(routine), Run}; }

    struct Nothing {
        void operator()() const {}
    };
    /// Suspends until a condition holds, and brings what `result` returns then.
    template <class Test, class Result = Nothing>
    struct Waiting final : Wait {
        RoutineRun* Run;
        Test Over;
        Phase At;
        Result Bring;

        Waiting(RoutineRun* run, Test over, Phase at = Phase::Frame, Result result = {})
            : Run(run), Over(std::move(over)), At(at), Bring(std::move(result))
        {
        }
        bool IsOver() override { return Over(); }
        Phase When() const override { return At; }
        bool await_ready() { return false; }
        void await_suspend(std::coroutine_handle<>)
        {
            Run->m_Wait = this;
            Run->m_WaitsSince = Time::Frame();
        }
        auto await_resume() { return Bring(); }
    };
    auto await_transform(Seconds wait)
    {
        return Waiting(Run, [end = Time::Now() + wait.Duration] { return Time::Now() >= end; });
    }
    auto await_transform(RealSeconds wait)
    {
        return Waiting(Run, [end = Time::RealNow() + wait.Duration] { return Time::RealNow() >= end; });
    }
    auto await_transform(NextFrame)
    {
        return Waiting(Run, [] { return true; });
    }
    auto await_transform(EndOfFrame)
    {
        return Waiting(Run, [] { return true; }, Wait::Phase::EndOfFrame);
    }
    template <class Condition>
    auto await_transform(Until<Condition> until)
    {
        return Waiting(Run, std::move(until.Holds));
    }
    /// Waits for a started routine to end.
    auto await_transform(RoutineHandle routine)
    {
        return Waiting(Run, [routine] { return !routine.IsRunning(); });
    }
    template <class T>
    auto await_transform(Answer<T> answer)
    {
        return Waiting(Run, [answer] { return answer.IsGiven(); }, Wait::Phase::Frame, [answer] { return answer.Value(); });
    }
};
