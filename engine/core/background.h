#pragma once

#include "engine/core/answer.h"
#include "engine/core/guard.h"

#include <functional>
#include <stop_token>
#include <type_traits>

namespace BackgroundDetail {
/// Does the work. What it returns gives the answer, on the main thread.
using Work = std::function<std::function<void()>(const std::stop_token&)>;
void Add(bool inOrder, Work work);

template <class Do>
auto Start(bool inOrder, Do work)
{
    using Result = std::invoke_result_t<Do, const std::stop_token&>;
    const Answer<Result> answer;
    Add(inOrder, [answer, work = std::move(work)](const std::stop_token& stop) {
        Result result{};
        Guarded("work beside the main thread", [&] { result = work(stop); });
        return [answer, result = std::move(result)]() mutable { answer.Give(std::move(result)); };
    });
    return answer;
}
}

/// Work beside the main thread, which asks for it and gets the answer between two frames. What fails is logged, and
/// answered with an empty result.
namespace Background {
/// On a thread of its own. The token tells when nobody waits for it any more.
template <class Do>
auto Run(Do work)
{
    return BackgroundDetail::Start(false, std::move(work));
}
/// One after the other, in the order of the calls, and each to its end.
template <class Do>
auto RunInOrder(Do work)
{
    return BackgroundDetail::Start(true, [work = std::move(work)](const std::stop_token&) { return work(); });
}

/// For the frame loop: gives the answers.
void Deliver();
/// Waits for what runs in order, and gives the answers.
void FinishOrdered();
/// The program does so when it ends: the same, and the rest is broken off.
void Finish();
}
