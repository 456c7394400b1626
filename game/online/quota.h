#pragma once

#include <cstddef>
#include <vector>

namespace Korvane {
/// Limits how many objects one player may have at the same time. The master checks it before it creates another object for that player. An
/// object counts as long as it exists, and for at least a second: so the limit also holds for objects that vanish immediately.
class Quota {
public:
    explicit Quota(size_t limit) : m_Limit(limit) {}

    bool IsFull() const;
    /// Returns the network id of the oldest object that counts. Only call it if the quota is full.
    int OldestId() const;
    void Add(int networkId);

private:
    struct Entry {
        int NetworkId;
        double MinCountUntil;    // the object counts at least until then, on the clock of `Time::Now`
    };
    static bool Counts(const Entry& entry);

    size_t m_Limit;
    std::vector<Entry> m_Entries;    // the oldest first
};
}
