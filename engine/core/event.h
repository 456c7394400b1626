#pragma once

#include "engine/core/guard.h"
#include "engine/core/ref.h"

#include <cstring>
#include <functional>
#include <memory>
#include <vector>

/// A list of listeners. The object that raises the event owns the list.
///
/// Listeners are called in the order in which they were added; one that was added twice is called twice. While the event is raised, a
/// listener that is added isn't called yet, and one that is removed still is. A listener whose owner was destroyed is never called.
template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    /// Adds a method of `owner` as a listener: `lamp.OnBroken().Add(this, &Street::HandleBroken)`.
    template <class T, class M>
        requires std::is_member_function_pointer_v<M>
    int Add(T* owner, M method)
    {
        return AddEntry({[owner, method](Args... args) { (owner->*method)(args...); }, Life(owner), owner, KeyOf(method)});
    }
    /// Adds a listener that is called as long as `owner` exists. Returns its number for `Remove`.
    int Add(const Referable* owner, Listener listener) { return AddEntry({std::move(listener), Life(owner), owner, {}}); }
    /// Adds a listener without an owner. Returns its number for `Remove`.
    int Add(Listener listener) { return AddEntry({std::move(listener), {}, nullptr, {}}); }

    /// Removes a method that was added as a listener; if it was added twice, only once. Does nothing if it wasn't added.
    template <class T, class M>
        requires std::is_member_function_pointer_v<M>
    void Remove(T* owner, M method)
    {
        const Referable* const referable = owner;
        const auto key = KeyOf(method);
        RemoveFirst([&](const Entry& entry) { return entry.Owner == referable && entry.Method == key; });
    }
    void Remove(int number)
    {
        RemoveFirst([&](const Entry& entry) { return entry.Number == number; });
    }
    void RemoveAll() { m_Entries.reset(); }

    bool IsEmpty() const { return !m_Entries || m_Entries->empty(); }

    void Raise(Args... args) const
    {
        const auto snapshot = m_Entries;    // listeners may change `m_Entries`
        if (!snapshot)
            return;
        for (const auto& entry : *snapshot) {
            if (!entry.IsOwnerDestroyed())
                RunOrLogError("a listener", [&] { entry.Call(args...); });
        }
    }

private:
    using MethodKey = std::array<unsigned char, 16>;
    struct Entry {
        Listener Call;
        Life OwnerLife;
        const Referable* Owner;    // null if the listener has no owner
        MethodKey Method;
        int Number = 0;

        bool IsOwnerDestroyed() const { return Owner && !OwnerLife.IsAlive(); }
    };
    using Entries = std::vector<Entry>;

    /// Returns the bytes of a pointer to a method: pointers to methods of different classes can't be compared themselves.
    template <class M>
    static MethodKey KeyOf(M method)
    {
        MethodKey key{};
        static_assert(sizeof method <= sizeof key);
        std::memcpy(key.data(), &method, sizeof method);
        return key;
    }

    /// Returns `m_Entries`, so that the caller can change it. Removes the entries of destroyed owners. While `Raise` goes through the list,
    /// a copy takes its place first.
    Entries& EntriesForChange()
    {
        if (!m_Entries)
            m_Entries = std::make_shared<Entries>();
        else if (m_Entries.use_count() > 1)
            m_Entries = std::make_shared<Entries>(*m_Entries);
        std::erase_if(*m_Entries, [](const Entry& entry) { return entry.IsOwnerDestroyed(); });
        return *m_Entries;
    }
    int AddEntry(Entry entry)
    {
        const int number = m_NextNumber++;
        entry.Number = number;
        EntriesForChange().push_back(std::move(entry));
        return number;
    }
    template <class Test>
    void RemoveFirst(Test test)
    {
        if (!m_Entries)
            return;
        auto& entries = EntriesForChange();
        const auto found = std::find_if(entries.begin(), entries.end(), test);
        if (found != entries.end())
            entries.erase(found);
    }

    std::shared_ptr<Entries> m_Entries;
    int m_NextNumber = 1;
};
