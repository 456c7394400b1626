#pragma once

#include "engine/core/guard.h"
#include "engine/core/ref.h"

#include <cstring>
#include <functional>
#include <memory>
#include <vector>

/// An observer list, owned by whoever notifies. Listeners are called in the order of adding, over a snapshot: one
/// that clears the list doesn't silence those behind it, and one added meanwhile hears the next call only. Adding
/// twice calls twice. A listener whose owner is destroyed is skipped.
template <class... Args>
class Event {
public:
    using Listener = std::function<void(Args...)>;

    /// Listens with a method: `lamp.OnBroken().Add(this, &Street::HandleBroken)`.
    template <class T, class M>
        requires std::is_member_function_pointer_v<M>
    int Add(T* owner, M method)
    {
        return AddEntry({[owner, method](Args... args) { (owner->*method)(args...); }, Life(owner), owner, Key(method)});
    }
    /// Listens with a function that ends with its owner. Returns a number for `Remove`.
    int Add(const Referable* owner, Listener listener) { return AddEntry({std::move(listener), Life(owner), owner, {}}); }
    /// Listens for the whole run.
    int Add(Listener listener) { return AddEntry({std::move(listener), {}, nullptr, {}}); }

    /// Removes the first entry of this method; none is fine.
    template <class T, class M>
        requires std::is_member_function_pointer_v<M>
    void Remove(T* owner, M method)
    {
        const Referable* thing = owner;
        const auto key = Key(method);
        RemoveFirst([&](const Entry& entry) { return entry.Owner == thing && entry.Method == key; });
    }
    void Remove(int number)
    {
        RemoveFirst([&](const Entry& entry) { return entry.Number == number; });
    }
    void RemoveAll() { m_Entries.reset(); }

    bool IsEmpty() const { return !m_Entries || m_Entries->empty(); }

    void Raise(Args... args) const
    {
        const auto snapshot = m_Entries;
        if (!snapshot)
            return;
        for (const auto& entry : *snapshot) {
            if (entry.Owner && !entry.OwnerLife.IsAlive())
                continue;
            Guarded("a listener", [&] { entry.Call(args...); });
        }
    }

private:
    using MethodKey = std::array<unsigned char, 16>;
    struct Entry {
        Listener Call;
        Life OwnerLife;
        const Referable* Owner;
        MethodKey Method;
        int Number = 0;
    };
    using Entries = std::vector<Entry>;

    template <class M>
    static MethodKey Key(M method)
    {
        MethodKey key{};
        static_assert(sizeof method <= sizeof key);
        std::memcpy(key.data(), &method, sizeof method);
        return key;
    }

    /// The list to change: a copy while somebody walks the old one. Entries of dead owners are left behind.
    Entries& Writable()
    {
        if (!m_Entries)
            m_Entries = std::make_shared<Entries>();
        else if (m_Entries.use_count() > 1)
            m_Entries = std::make_shared<Entries>(*m_Entries);
        std::erase_if(*m_Entries, [](const Entry& entry) { return entry.Owner && !entry.OwnerLife.IsAlive(); });
        return *m_Entries;
    }
    int AddEntry(Entry entry)
    {
        entry.Number = m_NextNumber++;
        Writable().push_back(std::move(entry));
        return m_NextNumber - 1;
    }
    template <class Test>
    void RemoveFirst(Test test)
    {
        if (!m_Entries)
            return;
        auto& entries = Writable();
        const auto found = std::find_if(entries.begin(), entries.end(), test);
        if (found != entries.end())
            entries.erase(found);
    }

    std::shared_ptr<Entries> m_Entries;
    int m_NextNumber = 1;
};
