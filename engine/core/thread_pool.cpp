#include "engine/core/thread_pool.h"

#include <algorithm>

ThreadPool::ThreadPool()
{
    const auto cores = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 16);
    for (int worker = 1; worker < cores; ++worker)
        m_Threads.emplace_back([this, worker] { RunWorker(worker); });
}

ThreadPool::~ThreadPool()
{
    {
        const std::lock_guard lock(m_Mutex);
        m_IsStopping = true;
    }
    m_TaskStarted.notify_all();    // wakes up the threads, which then find `m_IsStopping` set and end
    for (auto& thread : m_Threads)
        thread.join();
}

/// Calls `work` once for each part, and returns when all parts are done. The threads of the pool and the calling thread share the parts
/// among them. `worker` is the number of the thread that does the part.
void ThreadPool::ForEachPart(int parts, const std::function<void(int part, int worker)>& work)
{
    {
        const std::lock_guard lock(m_Mutex);
        m_Work = &work;
        m_PartCount = parts;
        m_NextPart = 0;
        m_BusyThreads = static_cast<int>(m_Threads.size());    // without the calling thread
        ++m_TaskNumber;
    }
    m_TaskStarted.notify_all();
    constexpr int CallingThread = 0;
    DoParts(CallingThread);
    std::unique_lock lock(m_Mutex);
    m_TaskDone.wait(lock, [this] { return m_BusyThreads == 0; });
}

void ThreadPool::DoParts(int worker)
{
    // Each thread takes the next part that no thread has begun.
    for (int part = m_NextPart++; part < m_PartCount; part = m_NextPart++)
        (*m_Work)(part, worker);
}

/// Runs on each thread of the pool: takes part in every task until the pool is destroyed.
void ThreadPool::RunWorker(int worker)
{
    unsigned lastTask = 0;
    while (true) {
        {
            std::unique_lock lock(m_Mutex);
            m_TaskStarted.wait(lock, [&] { return m_IsStopping || m_TaskNumber != lastTask; });
            if (m_IsStopping)
                return;
            lastTask = m_TaskNumber;
        }
        DoParts(worker);
        const std::lock_guard lock(m_Mutex);
        --m_BusyThreads;
        if (m_BusyThreads == 0)
            m_TaskDone.notify_one();
    }
}
