#include "engine/core/background.h"

#include <deque>
#include <list>
#include <mutex>
#include <thread>
#include <vector>

namespace {
using BackgroundDetail::Work;

/// Does one work after the other, on a thread that ends when none is left.
class Lane {
public:
    void Add(Work work)
    {
        const std::lock_guard lock(m_Lock);
        m_Waiting.push_back(std::move(work));
        if (!std::exchange(m_IsBusy, true))
            m_Thread = std::jthread([this](const std::stop_token& stop) { Serve(stop); });
    }
    /// Gives the answers. Returns whether more will come.
    bool Deliver()
    {
        std::unique_lock lock(m_Lock);
        const auto done = std::exchange(m_Done, {});
        const bool isBusy = m_IsBusy;
        lock.unlock();
        for (const auto& give : done)
            give();
        return isBusy;
    }
    void Stop() { m_Thread.request_stop(); }
    void Finish()
    {
        if (m_Thread.joinable())
            m_Thread.join();
        Deliver();
    }

private:
    void Serve(const std::stop_token& stop)
    {
        while (const auto work = Next()) {
            auto give = work(stop);
            const std::lock_guard lock(m_Lock);
            m_Done.push_back(std::move(give));
        }
    }
    Work Next()
    {
        const std::lock_guard lock(m_Lock);
        m_IsBusy = !m_Waiting.empty();
        if (!m_IsBusy)
            return nullptr;
        auto next = std::move(m_Waiting.front());
        m_Waiting.pop_front();
        return next;
    }

    std::mutex m_Lock;
    std::deque<Work> m_Waiting;
    std::vector<std::function<void()>> m_Done;
    bool m_IsBusy = false;
    std::jthread m_Thread;    // the first to end: it uses the others
};

struct Lanes {
    Lane Ordered;
    std::list<Lane> Free;    // one for each work
};

Lanes& All()
{
    static Lanes lanes;
    return lanes;
}
}

void BackgroundDetail::Add(bool inOrder, Work work) { (inOrder ? All().Ordered : All().Free.emplace_back()).Add(std::move(work)); }

void Background::Deliver()
{
    All().Ordered.Deliver();
    All().Free.remove_if([](Lane& lane) { return !lane.Deliver(); });
}

void Background::FinishOrdered() { All().Ordered.Finish(); }

void Background::Finish()
{
    FinishOrdered();
    for (auto& lane : All().Free)
        lane.Stop();    // all at once, then each is awaited
    All().Free.clear();
}
