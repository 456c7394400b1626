#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

/// A pool of threads that work together on the parts of one task. Between two tasks the threads sleep.
class ThreadPool {
public:
    /// Starts a thread for each core of the processor except one, on which the calling thread works. Uses at most 16 cores.
    ThreadPool();
    ~ThreadPool();

    /// The number of threads that work at the same time, including the calling thread.
    int ThreadCount() const { return static_cast<int>(m_Threads.size()) + 1; }
    /// Calls `work` once for each part, on all threads and in any order, and returns when all parts are done. `worker` is the
    /// number of the thread, from 0 to `ThreadCount() - 1`.
    void ForEachPart(int parts, const std::function<void(int part, int worker)>& work);

private:
    void RunWorker(int worker);
    void DoParts(int worker);

    std::vector<std::thread> m_Threads;
    std::mutex m_Mutex;
    std::condition_variable m_TaskStarted;    // also notified when the threads must end
    std::condition_variable m_TaskDone;
    const std::function<void(int, int)>* m_Work = nullptr;
    int m_PartCount = 0;
    std::atomic<int> m_NextPart = 0;
    int m_BusyThreads = 0;        // threads of the pool that still work on the task; the calling thread doesn't count
    unsigned m_TaskNumber = 0;    // tells the threads that a new task has started
    bool m_IsStopping = false;
};
