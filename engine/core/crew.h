#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

/// Threads that share the parts of one task after the other. Between tasks they sleep.
class Crew {
public:
    /// As many as the processor has cores, with the caller's own.
    Crew();
    ~Crew();

    /// How many work at once: each has a number below this.
    int Size() const { return static_cast<int>(m_Threads.size()) + 1; }
    /// Does all parts, in any order, and returns when the last is done.
    void Share(int parts, const std::function<void(int part, int worker)>& work);

private:
    void Serve(int worker);
    void DoParts(int worker);

    std::vector<std::thread> m_Threads;
    std::mutex m_Lock;
    std::condition_variable m_Begins, m_IsDone;
    const std::function<void(int, int)>* m_Work = nullptr;
    int m_Parts = 0;
    std::atomic<int> m_Next = 0;
    int m_Busy = 0;         // threads that haven't finished the task
    unsigned m_Task = 0;    // counts them
    bool m_Ends = false;
};
