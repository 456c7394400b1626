#include "engine/core/background.h"

#include <deque>
#include <list>
#include <mutex>
#include <thread>
#include <vector>

namespace {
using BackgroundDetail::Mode;
using BackgroundDetail::Task;

/// Runs tasks one after the other on a thread of its own. The thread ends when no task is left; the next task starts a new one.
class TaskQueue {
public:
    void Add(Task task)
    {
        const std::lock_guard lock(m_Mutex);
        m_Waiting.push_back(std::move(task));
        if (m_IsRunning)
            return;
        m_IsRunning = true;
        m_Thread = std::jthread([this](const std::stop_token& stop) { RunTasks(stop); });
    }
    /// Gives the answers of all finished tasks. Returns whether the queue still has unfinished tasks.
    bool DeliverAnswers()
    {
        std::unique_lock lock(m_Mutex);
        const auto finished = std::exchange(m_Finished, {});
        const bool isRunning = m_IsRunning;
        lock.unlock();
        for (const auto& giveAnswer : finished)
            giveAnswer();
        return isRunning;
    }
    void RequestStop() { m_Thread.request_stop(); }
    void Finish()
    {
        if (m_Thread.joinable())
            m_Thread.join();
        DeliverAnswers();
    }

private:
    void RunTasks(const std::stop_token& stop)
    {
        while (const auto task = TakeNextTask()) {
            auto giveAnswer = task(stop);
            const std::lock_guard lock(m_Mutex);
            m_Finished.push_back(std::move(giveAnswer));
        }
    }
    /// Returns null if no task is left. Then `m_IsRunning` is false, so that the next task starts a new thread.
    Task TakeNextTask()
    {
        const std::lock_guard lock(m_Mutex);
        m_IsRunning = !m_Waiting.empty();
        if (!m_IsRunning)
            return nullptr;
        auto next = std::move(m_Waiting.front());
        m_Waiting.pop_front();
        return next;
    }

    std::mutex m_Mutex;
    std::deque<Task> m_Waiting;
    std::vector<std::function<void()>> m_Finished;    // each function gives the answer of a finished task
    bool m_IsRunning = false;
    std::jthread m_Thread;    // the last member: it is destroyed first, because the thread uses the others
};

struct TaskQueues {
    TaskQueue InOrder;
    std::list<TaskQueue> Parallel;    // one for each task
};

TaskQueues& Queues()
{
    static TaskQueues queues;
    return queues;
}
}

void BackgroundDetail::Add(Mode mode, Task task)
{
    TaskQueue& queue = mode == Mode::InOrder ? Queues().InOrder : Queues().Parallel.emplace_back();
    queue.Add(std::move(task));
}

void Background::DeliverAnswers()
{
    Queues().InOrder.DeliverAnswers();
    Queues().Parallel.remove_if([](TaskQueue& queue) {
        const bool isRunning = queue.DeliverAnswers();
        return !isRunning;
    });
}

void Background::FinishOrdered() { Queues().InOrder.Finish(); }

void Background::Finish()
{
    FinishOrdered();
    for (auto& queue : Queues().Parallel)
        queue.RequestStop();    // to all threads first, because `clear` waits for one after the other
    Queues().Parallel.clear();
}
