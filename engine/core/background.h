#pragma once

#include "engine/core/async_result.h"
#include "engine/core/guard.h"

#include <functional>
#include <stop_token>
#include <type_traits>

namespace BackgroundDetail {
enum class Mode : uint8_t { Parallel, InOrder };

/// Runs on a background thread. The function that a task returns is then called on the main thread, where it gives the answer.
using Task = std::function<std::function<void()>(const std::stop_token&)>;
void Add(Mode mode, Task task);

template <class Do>
auto Start(Mode mode, Do work)
{
    using Result = std::invoke_result_t<Do, const std::stop_token&>;
    const AsyncResult<Result> answer;
    Add(mode, [answer, work = std::move(work)](const std::stop_token& stop) {
        Result result{};
        RunOrLogError("background work", [&] { result = work(stop); });
        // This function is called on the main thread later.
        return [answer, result = std::move(result)]() mutable { answer.Give(std::move(result)); };
    });
    return answer;
}
}

/// Runs functions on background threads, for work that would take too long for a frame. Each call returns an `AsyncResult`, which is
/// given on the main thread between two frames. If the function raises an error, the error is logged and the answer is an empty result.
namespace Background {
/// Runs `work` on a thread of its own. `Finish` asks it to stop through its stop token.
template <class Do>
auto Run(Do work)
{
    return BackgroundDetail::Start(BackgroundDetail::Mode::Parallel, std::move(work));
}
/// Runs `work` after everything that was passed to `RunInOrder` before. It is never stopped early.
template <class Do>
auto RunInOrder(Do work)
{
    return BackgroundDetail::Start(BackgroundDetail::Mode::InOrder, [work = std::move(work)](const std::stop_token&) { return work(); });
}

/// Gives the answers of all finished work. The frame loop calls it.
void DeliverAnswers();
/// Waits until all work of `RunInOrder` is finished, and gives its answers.
void FinishOrdered();
/// Called when the program ends. Waits until the work of `RunInOrder` is finished, and gives its answers. Then asks the work of `Run` to
/// stop, and waits for it, too, but drops its answers.
void Finish();
}
