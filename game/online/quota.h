#pragma once

#include <cstddef>
#include <vector>

/// How much one player may make at once: the master asks it before it makes more in his name. Each thing counts while it
/// is there, and for a second at least.
class Quota {
public:
    explicit Quota(size_t most) : m_Most(most) {}

    bool IsFull();
    /// Of a full one: the id of the first thing.
    int Oldest() const { return m_Things.front().Id; }
    /// By its network id.
    void Add(int id);

private:
    struct Thing {
        int Id;
        double Until;
    };

    size_t m_Most;
    std::vector<Thing> m_Things;
};
