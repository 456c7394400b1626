#pragma once

#include "engine/core/class_name.h"
#include "engine/core/error.h"

#include <string_view>
#include <type_traits>
#include <utility>

/// Base class of everything that a `Ref` can point to. For the main thread only.
class Referable {
public:
    Referable() = default;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;
    virtual ~Referable();

protected:
    /// Makes every `Ref` to this object null, although the object itself is deleted later.
    void InvalidateRefs();

private:
    friend class Life;
    /// Tells the references to an object whether it is alive. All of them share one record. The records come from a pool, because the
    /// processor reads records faster if they lie side by side.
    struct LifeRecord {
        int ReferenceCount;
        bool IsAlive;
        static void* operator new(size_t size);
        static void operator delete(void* record, size_t size);
    };
    mutable LifeRecord* m_Record = nullptr;    // created with the first reference
    bool m_HasEnded = false;
};

/// Tells whether an object still exists, even after the object was deleted.
class Life {
public:
    Life() = default;
    explicit Life(const Referable* object);
    Life(const Life& other) : m_Record(other.m_Record) { AddReference(); }
    Life(Life&& other) noexcept : m_Record(std::exchange(other.m_Record, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(m_Record, other.m_Record);
        return *this;
    }
    ~Life() { RemoveReference(); }

    bool IsAlive() const { return m_Record && m_Record->IsAlive; }
    [[noreturn]] static void RaiseNullError(std::string_view className);

private:
    void AddReference() const
    {
        if (m_Record)
            ++m_Record->ReferenceCount;
    }
    void RemoveReference()
    {
        if (!m_Record)
            return;
        --m_Record->ReferenceCount;
        if (m_Record->ReferenceCount == 0 && !m_Record->IsAlive)    // a living object deletes its record itself
            delete m_Record;
    }

    Referable::LifeRecord* m_Record = nullptr;
};

/// A reference to an object or component. It becomes null when its target is destroyed; `->` and `*` then raise an error. `T`
/// may also be an interface that a component implements.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_Target(target), m_Life(AsReferable(target)) {}
    Ref(T& target) : Ref(&target) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get()))
    {
    }

    T* Get() const { return m_Life.IsAlive() ? m_Target : nullptr; }
    explicit operator bool() const { return m_Life.IsAlive(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!m_Life.IsAlive())
            Life::RaiseNullError(ClassName<std::remove_const_t<T>>());
        return *m_Target;
    }

    template <class U>
    bool operator==(const Ref<U>& other) const
    {
        return Get() == other.Get();
    }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return !m_Life.IsAlive(); }

private:
    static const Referable* AsReferable(T* target)
    {
        if constexpr (std::is_convertible_v<T*, const Referable*>)
            return target;
        else
            return dynamic_cast<const Referable*>(target);
    }

    T* m_Target = nullptr;
    Life m_Life;
};
