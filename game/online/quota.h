#pragma once

#include <cstddef>
#include <vector>

namespace Korvane {
/// Limits how many objects one player may have at once. The master checks it before creating another one for that player. An object
/// counts as long as it exists, and for at least a second.
class Quota {
public:
    explicit Quota(size_t limit) : m_Limit(limit) {}

    bool IsFull() const;
    /// The network id of the oldest object. Only for a full quota.
    int OldestId() const;
    void Add(int networkId);

private:
    struct Entry {
        int NetworkId;
        double CountsUntil;    // or longer, if the object still exists then
    };
    static bool Counts(const Entry& entry);

    size_t m_Limit;
    std::vector<Entry> m_Entries;    // the oldest first
};
}
