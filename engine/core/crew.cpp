#include "engine/core/crew.h"

#include <algorithm>

Crew::Crew()
{
    const auto cores = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 16);
    for (int worker = 1; worker < cores; ++worker)
        m_Threads.emplace_back([this, worker] { Serve(worker); });
}

Crew::~Crew()
{
    {
        const std::lock_guard lock(m_Lock);
        m_Ends = true;
    }
    m_Begins.notify_all();
    for (auto& thread : m_Threads)
        thread.join();
}

void Crew::Share(int parts, const std::function<void(int, int)>& work)
{
    {
        const std::lock_guard lock(m_Lock);
        m_Work = &work;
        m_Parts = parts;
        m_Next = 0;
        m_Busy = static_cast<int>(m_Threads.size());
        ++m_Task;
    }
    m_Begins.notify_all();
    DoParts(0);
    std::unique_lock lock(m_Lock);
    m_IsDone.wait(lock, [this] { return m_Busy == 0; });
}

void Crew::DoParts(int worker)
{
    for (int part = m_Next++; part < m_Parts; part = m_Next++)
        (*m_Work)(part, worker);
}

void Crew::Serve(int worker)
{
    for (unsigned done = 0;;) {
        {
            std::unique_lock lock(m_Lock);
            m_Begins.wait(lock, [&] { return m_Ends || m_Task != done; });
            if (m_Ends)
                return;
            done = m_Task;
        }
        DoParts(worker);
        const std::lock_guard lock(m_Lock);
        if (--m_Busy == 0)
            m_IsDone.notify_one();
    }
}
