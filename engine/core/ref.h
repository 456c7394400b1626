#pragma once

#include "engine/core/class_name.h"
#include "engine/core/error.h"

#include <string_view>
#include <type_traits>
#include <utility>

/// A thing that checked references can point to. Main thread only.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable();

protected:
    /// From now on every reference reads as none, though the memory stands a little longer.
    void EndLife();

private:
    friend class Life;
    /// Every look through a reference reads one, so they lie side by side.
    struct Pulse {
        int Count;
        bool Alive;
        static void* operator new(size_t size);
        static void operator delete(void* pulse, size_t size);
    };
    mutable Pulse* m_Pulse = nullptr;    // made with the first reference
    bool m_IsOver = false;
};

/// Knows whether a thing still exists, also after its end.
class Life {
public:
    Life() = default;
    explicit Life(const Referable* thing);
    Life(const Life& other) : m_Pulse(other.m_Pulse) { Hold(); }
    Life(Life&& other) noexcept : m_Pulse(std::exchange(other.m_Pulse, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(m_Pulse, other.m_Pulse);
        return *this;
    }
    ~Life() { Release(); }

    bool IsAlive() const { return m_Pulse && m_Pulse->Alive; }
    /// The error of a reference that is none.
    [[noreturn]] static void RaiseNone(std::string_view className);

private:
    void Hold() const
    {
        if (m_Pulse)
            ++m_Pulse->Count;
    }
    void Release()
    {
        if (m_Pulse && --m_Pulse->Count == 0 && !m_Pulse->Alive)
            delete m_Pulse;
    }

    Referable::Pulse* m_Pulse = nullptr;
};

/// A reference to an object or component that reads as none once the thing is destroyed. `->` on none raises an
/// error. `T` may also be an interface that a component implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* thing) : m_Thing(thing), m_Life(AsReferable(thing)) {}
    Ref(T& thing) : Ref(&thing) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get()))
    {
    }

    /// The thing, or null.
    T* Get() const { return m_Life.IsAlive() ? m_Thing : nullptr; }
    explicit operator bool() const { return m_Life.IsAlive(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!m_Life.IsAlive())
            Life::RaiseNone(ClassName<std::remove_const_t<T>>());
        return *m_Thing;
    }

    template <class U>
    bool operator==(const Ref<U>& other) const
    {
        return Get() == other.Get();
    }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !m_Life.IsAlive(); }

private:
    static const Referable* AsReferable(T* thing)
    {
        if constexpr (std::is_convertible_v<T*, const Referable*>)
            return thing;
        else
            return dynamic_cast<const Referable*>(thing);
    }

    T* m_Thing = nullptr;
    Life m_Life;
};
